/** "none" switches the music off and "custom" means the user's own file; neither is a track. */
const isTrackId = (id: string): boolean => id !== '' && id !== 'none' && id !== 'custom'

/** The track ids of a playlist, trimmed and each once; the fallback alone when none is left. */
export function normalizeBgmSelectionIds(
  ids: readonly unknown[] | null | undefined,
  fallbackSingleId?: string | null,
): string[] {
  const given = Array.isArray(ids) ? ids : []
  const kept = new Set(given.map((id) => String(id || '').trim()).filter(isTrackId))
  if (kept.size === 0 && fallbackSingleId && isTrackId(fallbackSingleId)) return [fallbackSingleId]
  return [...kept]
}

/** A track's length such as "2:05", or an empty text when it is not known. */
export function formatTrackDurationShort(sec: unknown): string {
  if (typeof sec !== 'number' || !Number.isFinite(sec) || sec <= 0) return ''
  const whole = Math.round(sec)
  return `${Math.floor(whole / 60)}:${String(whole % 60).padStart(2, '0')}`
}
