/**
 * Measures how long the back end stands still while it draws a backdrop for a portrait video: at most 60 ms on
 * an ordinary laptop, and at most twice the time of a loop that only writes every byte.
 */
import {
  drawBackdropDeck,
  drawFadeMask,
  drawFullBackdropDeck,
} from '../src/render/backdrop/backdrop-drawing.ts'

const RUNS = 30
const WIDTH = 1080
const HEIGHT = 1920

/** The fastest of several runs, so that other programs on the machine count little. */
function fastest(work: () => unknown): number {
  const times = Array.from({ length: RUNS }, () => {
    const start = performance.now()
    work()
    return performance.now() - start
  })
  return Math.min(...times)
}

const plain = fastest(() => {
  const bytes = new Uint8Array(WIDTH * HEIGHT * 4)
  for (let i = 0; i < bytes.length; i += 1) bytes[i] = i & 255
  return bytes
})
console.log(`${plain.toFixed(1).padStart(6)} ms  plain loop over every byte`)

const drawings: [string, () => Uint8Array][] = [
  ['full deck with rings', () => drawFullBackdropDeck(WIDTH, HEIGHT, { presetId: 'bg_02_hanoi_ruby_radar' })],
  [
    'full deck with equaliser',
    () => drawFullBackdropDeck(WIDTH, HEIGHT, { presetId: 'bg_51_breaking_crimson_soundwave' }),
  ],
  ['fading deck', () => drawBackdropDeck(WIDTH, HEIGHT, {})],
  ['fade mask', () => drawFadeMask(WIDTH, HEIGHT, {})],
]
for (const [name, draw] of drawings) {
  const time = fastest(draw)
  const isSlow = time > 60 || time > 2 * plain
  console.log(`${time.toFixed(1).padStart(6)} ms  ${name}${isSlow ? '  SLOW' : ''}`)
}
