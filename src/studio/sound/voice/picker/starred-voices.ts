/** Voices of all engines that the user has starred; those that are gone stay and match nothing. */
const STARRED_STORAGE_KEY = 'lumetra_starred_voices_v1'

export function loadStarredSet(): ReadonlySet<string> {
  try {
    const stored: unknown = JSON.parse(localStorage.getItem(STARRED_STORAGE_KEY) || '[]')
    return new Set(Array.isArray(stored) ? stored.filter((id) => typeof id === 'string') : [])
  } catch {
    return new Set() // Damaged or blocked storage: she begins without stars.
  }
}

export function saveStarredSet(starred: ReadonlySet<string>): void {
  try {
    localStorage.setItem(STARRED_STORAGE_KEY, JSON.stringify([...starred]))
  } catch {
    // The stars last as long as the window.
  }
}
