const PERIOD_MS = 30_000
const MAX_RELOADS = 3

/** Remembers when a crashed page was reloaded, so that a page that always crashes stays down. */
export class CrashRecord {
  #reloads: number[] = []

  /** Whether the page may be reloaded now; counts as a reload when it may. */
  mayReload(now: number): boolean {
    this.#reloads = this.#reloads.filter((time) => now - time <= PERIOD_MS)
    if (this.#reloads.length >= MAX_RELOADS) return false
    this.#reloads.push(now)
    return true
  }
}
