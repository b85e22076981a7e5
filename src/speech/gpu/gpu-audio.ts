import { buildSpeedChain, DEFAULT_TAIL_PAUSE_SEC, pauseFilter, writeWithFfmpeg } from '../audio/wav.ts'

/* From the pieces that the GPU engine writes to the form of every narration. Pauses come from here alone. */

const COMMA_PAUSE_SEC = 0.18
const SENTENCE_PAUSE_SEC = 0.32
const RAW_RATE = 24_000
const LIMIT_MS = 120_000

const pauseAfter = (text = '') => (/[,;，]$/.test(text.trim()) ? COMMA_PAUSE_SEC : SENTENCE_PAUSE_SEC)

/** Joins pieces in their order, each but the last with the pause that its text ends with. */
export async function mergeRawOmniWavsWithSilence(
  chunkWavPaths: readonly string[],
  outputPath: string,
  chunkTexts: readonly string[],
): Promise<void> {
  const inputs = chunkWavPaths.flatMap((path, index) => {
    const pause = [
      '-f',
      'lavfi',
      '-t',
      `${pauseAfter(chunkTexts[index])}`,
      '-i',
      `anullsrc=r=${RAW_RATE}:cl=mono`,
    ]
    return ['-i', path, ...(index < chunkWavPaths.length - 1 ? pause : [])]
  })
  const count = 2 * chunkWavPaths.length - 1
  const streams = Array.from({ length: count }, (_, index) => `[${index}:a]`).join('')
  const filter = `${streams}concat=n=${count}:v=0:a=1[out]`
  await writeWithFfmpeg(outputPath, [...inputs, '-filter_complex', filter, '-map', '[out]'], {
    timeoutMs: LIMIT_MS,
    channels: 1,
    sampleRate: RAW_RATE,
    largestEmpty: 256,
  })
}

/** Gives a piece its speed, its closing pause and the form of a narration. A finished output stays as it is. */
export async function normalizeOmniWavForBroadcast(
  inputPath: string,
  outputPath: string,
  speed: number,
  tailPadSec = DEFAULT_TAIL_PAUSE_SEC,
): Promise<void> {
  const chain = [buildSpeedChain(speed), pauseFilter(tailPadSec)].join(',')
  await writeWithFfmpeg(outputPath, ['-i', inputPath, '-af', chain], {
    timeoutMs: LIMIT_MS,
    channels: 2,
    sampleRate: 48_000,
    largestEmpty: 512,
  })
}
