import { isRoadClosed } from './edge-failure.ts'
import type { AdaptiveEdgeLimiter } from './limiter.ts'

/** As long as this, scenes that follow a hopeless failure share its answer. */
const CLOSED_FOR_MS = 5000

/**
 * One way to the service, through the limiter. When no request can get through, whoever still waits gets the
 * same answer at once, in place of a failure of its own after the same long time.
 */
export class EdgeRoad {
  readonly #limiter: AdaptiveEdgeLimiter
  readonly #waiting = new Set<(failure: Error) => void>()
  #closed: { failure: Error; until: number } | undefined

  constructor(limiter: AdaptiveEdgeLimiter) {
    this.#limiter = limiter
  }

  /** The user asks anew: what failed a moment ago is tried again. */
  reopen(): void {
    this.#closed = undefined
  }

  /** Answers everybody who waits, and for a while those who come. */
  close(failure: Error): void {
    this.#closed = { failure, until: Date.now() + CLOSED_FOR_MS }
    for (const giveUp of this.#waiting) giveUp(failure)
    this.#waiting.clear()
  }

  /** Makes one request when its turn comes. */
  async send<T>(request: () => Promise<T>, latencyScale = 1): Promise<T> {
    if (this.#closed && Date.now() < this.#closed.until) throw this.#closed.failure
    const { promise: closed, reject: giveUp } = Promise.withResolvers<never>()
    this.#waiting.add(giveUp)
    const stillWanted = () => {
      if (!this.#waiting.has(giveUp)) throw new Error('given up while it waited')
    }
    const begin = async () => {
      this.#waiting.delete(giveUp)
      try {
        const answer = await request()
        this.reopen()
        return answer
      } catch (error) {
        if (isRoadClosed(error)) this.close(error)
        throw error
      }
    }
    return Promise.race([closed, this.#limiter.run(begin, { latencyScale, stillWanted })])
  }
}
