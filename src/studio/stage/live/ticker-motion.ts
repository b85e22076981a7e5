/** The left edge of the ticker's text, in pixels from the left edge of the stage. */
export function resolveTickerOffset(
  playTimeSec: number,
  { stageWidth, textWidth, speed }: { stageWidth: number; textWidth: number; speed: number },
): number {
  return stageWidth - ((playTimeSec * speed) % Math.max(1, stageWidth + textWidth))
}
