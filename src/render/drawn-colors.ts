import { basename, dirname } from 'node:path'
import { getBundledFontPaths, getFfmpegPath, runChild, shortRuns } from '../host/index.ts'
import { clamp } from '../shared/index.ts'
import { hexDigitsOf } from './filter-text.ts'

/*
 * Films have the colours of BT.709, but some filters of ffmpeg, and in older versions all that draw texts, paint by
 * BT.601. A colour that is translated first arrives as it was chosen.
 */

/** The colour that a filter of the older kind must get; anything that is no colour stays as it is. */
export function translateForOldFilter(color: string): string {
  const digits = hexDigitsOf(color)
  if (!digits) return color
  const [r = 0, g = 0, b = 0] = digits.match(/../g)!.map((pair) => Number.parseInt(pair, 16))
  const luma = 0.2126 * r + 0.7152 * g + 0.0722 * b
  const [blue, red] = [(b - luma) / 1.8556, (r - luma) / 1.5748]
  const painted = [luma + 1.402 * red, luma - 0.344136 * blue - 0.714136 * red, luma + 1.772 * blue]
  const hex = (value: number) => clamp(Math.round(value), 0, 255).toString(16).padStart(2, '0')
  return `#${painted.map(hex).join('')}`.toUpperCase()
}

const TIMEOUT_MS = 10_000
const TEST_COLOR = '0xEF4444'
/** Between the brightness that this red gets by the older and by the newer rule. */
const BETWEEN_RULES = 112

/** Whether the ffmpeg of this computer paints texts by the older rule. */
export async function drawsTextsByOldRule(): Promise<boolean> {
  const font = Object.values(getBundledFontPaths())[0]
  if (!font) return false
  const text = `drawtext=fontfile=${basename(font)}:text=x:fontsize=8:fontcolor=${TEST_COLOR}`
  const source = `color=black:s=32x32:d=0.1,format=yuv420p,setparams=colorspace=bt709`
  const filters = `${source},${text}:box=1:boxborderw=40:boxcolor=${TEST_COLOR}`
  const args = ['-v', 'error', '-f', 'lavfi', '-i', filters, '-frames:v', '1', '-f', 'rawvideo', '-']
  const { stdout } = await shortRuns.run(() =>
    runChild(getFfmpegPath(), args, { cwd: dirname(font), timeoutMs: TIMEOUT_MS }),
  )
  return (stdout[0] ?? 0) > BETWEEN_RULES
}
