import { type EdgeFailure, isRoadClosed } from './edge-failure.ts'
import type { AdaptiveEdgeLimiter } from './limiter.ts'

/** As long as this, scenes that follow a hopeless failure share its answer. */
const CLOSED_FOR_MS = 5000

/**
 * One way to the service, through the limiter, where requests wait for their turn. When none can get through, whoever
 * still waits gets the same answer at once, in place of a failure of its own after the same long time.
 */
export class EdgeRoad {
  readonly #limiter: AdaptiveEdgeLimiter
  /** Aborted with the failure that closed the road. */
  #closing = new AbortController()
  #closedUntil = 0
  #lastSuccess = 0

  constructor(limiter: AdaptiveEdgeLimiter) {
    this.#limiter = limiter
  }

  /** The user asks anew: what failed a moment ago is tried again. */
  reopen(): void {
    if (this.#closing.signal.aborted) this.#closing = new AbortController()
  }

  /**
   * Answers everybody who waits, and for a while those who come. A request that ran out of time says nothing about the
   * others when one of them has succeeded since it began.
   */
  close(failure: EdgeFailure, begunAt: number): void {
    if (failure.kind === 'timeout' && this.#lastSuccess > begunAt) return
    this.#closedUntil = performance.now() + CLOSED_FOR_MS
    this.#closing.abort(failure)
  }

  /** Makes one request when its turn comes. */
  async send<T>(request: () => Promise<T>, latencyScale = 1): Promise<T> {
    if (performance.now() >= this.#closedUntil) this.reopen()
    const { signal } = this.#closing
    signal.throwIfAborted()
    const begin = async () => {
      const begunAt = performance.now()
      try {
        const answer = await request()
        this.#lastSuccess = performance.now()
        this.reopen()
        return answer
      } catch (error) {
        if (isRoadClosed(error)) this.close(error, begunAt)
        throw error
      }
    }
    return this.#limiter.run(begin, { latencyScale, signal })
  }
}
