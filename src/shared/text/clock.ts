/** A time in a script editor, such as "01:05.3"; anything that is no time reads as zero. */
export function formatMinSec(sec: unknown): string {
  const total = typeof sec === 'number' && Number.isFinite(sec) ? Math.max(0, sec) : 0
  // Rounded before it is split, so that 59.96 carries over to "01:00.0".
  const tenths = Math.round(Number(total.toFixed(1)) * 10)
  const minutes = Math.floor(tenths / 600)
  return `${String(minutes).padStart(2, '0')}:${((tenths % 600) / 10).toFixed(1).padStart(4, '0')}`
}
