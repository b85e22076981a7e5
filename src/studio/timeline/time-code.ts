const twoDigits = (value: number): string => String(value).padStart(2, '0')

/** A moment of the video as "mm:ss.t"; cut, not rounded, so that it never shows a moment that has not come yet. */
export function formatTimecode(sec: number): string {
  const seconds = Number.isFinite(sec) && sec > 0 ? sec : 0
  const tenths = Math.floor((seconds % 1) * 10)
  return `${twoDigits(Math.floor(seconds / 60))}:${twoDigits(Math.floor(seconds % 60))}.${tenths}`
}
