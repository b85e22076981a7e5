/*
 * The photos of all articles come in through one queue. On a slow line those of the first articles arrive, and then the
 * next, where all at once would run out of time together.
 */

const PLACES = { fewest: 6, most: 48, step: 2 }
/** A photo that takes no longer shows that the line carries more, one that takes longer that it is full. */
const FAST_MS = 2000
const SLOW_MS = 8000
/** A download that brings less in this time doesn't use the line. */
const CHECK_MS = 2000
const LEAST_BYTES = 4096

type Look = (chunk: Uint8Array) => void

interface Waiting {
  article: number
  begin: () => void
}

export class PhotoQueue {
  #places = PLACES.fewest
  #taken = 0
  #articles = 0
  /** In the order of their articles. */
  readonly #waiting: Waiting[] = []

  /** The number of an article that joins; the photos of lower ones go first. */
  join(): number {
    this.#articles += 1
    return this.#articles
  }

  /**
   * Downloads a photo of an article when there is a place. One that brings next to nothing leaves its place to others
   * and goes on without. `look` has to see each piece that comes.
   */
  async download<Photo>(
    article: number,
    signal: AbortSignal,
    fetch: (look: Look) => Promise<Photo | undefined>,
  ): Promise<Photo | undefined> {
    await this.#placeFor(article, signal)
    let bytes = 0
    let leave = () => {
      leave = () => {}
      clearInterval(checks)
      this.#taken -= 1
      this.#letIn()
    }
    const checks = setInterval(() => {
      if (bytes < LEAST_BYTES) leave()
      bytes = 0
    }, CHECK_MS)
    const start = performance.now()
    try {
      const photo = await fetch((chunk) => {
        bytes += chunk.byteLength
      })
      if (photo) this.#learnFrom(performance.now() - start)
      return photo
    } finally {
      leave()
    }
  }

  #learnFrom(photoMs: number): void {
    if (photoMs <= FAST_MS) this.#places = Math.min(PLACES.most, this.#places + PLACES.step)
    else if (photoMs > SLOW_MS) this.#places = Math.max(PLACES.fewest, this.#places - PLACES.step)
  }

  #placeFor(article: number, signal: AbortSignal): Promise<void> {
    signal.throwIfAborted()
    return new Promise((resolve, reject) => {
      const giveUp = () => {
        this.#waiting.splice(this.#waiting.indexOf(waiting), 1)
        reject(signal.reason)
      }
      const begin = () => {
        signal.removeEventListener('abort', giveUp)
        resolve()
      }
      const waiting = { article, begin }
      signal.addEventListener('abort', giveUp, { once: true })
      const later = this.#waiting.findIndex((other) => other.article > article)
      this.#waiting.splice(later === -1 ? this.#waiting.length : later, 0, waiting)
      this.#letIn()
    })
  }

  #letIn(): void {
    while (this.#taken < this.#places) {
      const next = this.#waiting.shift()
      if (!next) return
      this.#taken += 1
      next.begin()
    }
  }
}
