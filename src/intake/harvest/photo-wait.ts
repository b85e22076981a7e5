const LONGEST_MS = 180_000
/** With most of its photos there, an article waits no longer for the next one. */
const LONGEST_FOR_REST_MS = 45_000

/** How long an article waits for its photos. */
export class PhotoWait {
  #there = 0
  #missing = 0
  readonly #ending = new AbortController()
  #whole: NodeJS.Timeout | undefined
  #rest: NodeJS.Timeout | undefined

  /** Ends what is still under way when the time is over, or when nobody waits any more. */
  readonly signal: AbortSignal

  constructor(asker?: AbortSignal) {
    this.signal = AbortSignal.any([this.#ending.signal, ...(asker ? [asker] : [])])
  }

  get areMostThere(): boolean {
    return this.#there > this.#missing
  }

  /** Waits for so many photos more. */
  expect(count: number): void {
    this.#missing += count
  }

  /** Counts the time from the first download. */
  begin(): void {
    this.#whole ??= setTimeout(() => this.end(), LONGEST_MS)
  }

  /** One less to wait for: it is there, or there is none to be had. */
  settle(isThere: boolean): void {
    this.#missing -= 1
    if (isThere) {
      this.#there += 1
      clearTimeout(this.#rest)
      this.#rest = undefined
    }
    if (this.areMostThere) this.#rest ??= setTimeout(() => this.end(), LONGEST_FOR_REST_MS)
  }

  end(): void {
    clearTimeout(this.#whole)
    clearTimeout(this.#rest)
    this.#ending.abort()
  }
}
