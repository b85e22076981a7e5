/* How the news ticker looks and runs, on the stage as in the MP4. */

export const TICKER_COLORS = { rule: '#DC2626', bar: '#090B10', barOpacity: 0.92, text: '#FFFFFF' } as const

const BETWEEN_PASSES = '   •   '
/** The narrowest letters of a bold font, as a share of its size. */
const NARROWEST = 0.25

/**
 * The text of the ticker as one line that repeats so often that it still covers the stage when its first pass has left
 * it, and how many passes that are.
 */
export function repeatTickerText(
  text: string,
  { stageWidth, fontSize }: { stageWidth: number; fontSize: number },
): { line: string; passes: number } {
  // A line break would give a second line below the band.
  const pass = `${text.replace(/[\r\n]+/g, ' ')}${BETWEEN_PASSES}`
  const passes = 1 + Math.ceil(stageWidth / (pass.length * fontSize * NARROWEST))
  return { line: pass.repeat(passes), passes }
}

/** The left edge of the line, in pixels from that of the stage: it comes in at the right and never ends. */
export function resolveTickerOffset(
  playTimeSec: number,
  { stageWidth, passWidth, speed }: { stageWidth: number; passWidth: number; speed: number },
): number {
  const way = playTimeSec * speed
  return way < stageWidth ? stageWidth - way : -((way - stageWidth) % Math.max(1, passWidth))
}
