import { WorkerEndedError } from '../../host/index.ts'
import { clamp, errorText } from '../../shared/index.ts'

/*
 * All requests to the online voices pass one limiter. It bounds how many run at once and how closely they follow
 * one another, and learns both from the answers: quick ones let more through, slow or refused ones fewer.
 */

interface LimiterOptions {
  minLimit?: number
  maxLimit?: number
  startLimit?: number
  startGapMs?: number
  minFastGapMs?: number
  maxGapMs?: number
  cooldownMs?: number
  fastMs?: number
  slowMs?: number
  successesNeeded?: number
}

export interface LimiterTicket {
  startedAt: number
  limitAtAcquire: number
  gapAtAcquire: number
}

export interface LimitedRun {
  /** How many times longer than a short text this one takes. */
  latencyScale?: number
  /** Whoever still waits when it is aborted leaves with its reason. */
  signal?: AbortSignal
}

const DEFAULT_MAX_LIMIT = 10
const DEFAULT_TIMEOUT_MS = 25_000
/** Smallest gap after a steady run of medium answers. */
const MEDIUM_GAP_MS = 70
const MEDIUM_LIMIT = 4
const BETWEEN_DECREASES_MS = 1500
const EARLY_DROP_MS = 6000
const EARLY_DROP_GAP_MS = 45

const THROTTLE_OR_NET_RE =
  /429|1006|403|too many|rate[\s_-]*limit|timed?\s*out|no answer within|econnreset|etimedout|eai_again|socket hang up|closed prematurely|closed early/i
const EARLY_DROP_RE = /1006|closed early|closed prematurely/i

/** A whole number within two bounds; what is no number gives the lower one. */
export function clampInt(value: unknown, lower: number, upper: number): number {
  const number = value === '' || value === null ? Number.NaN : Number(value)
  return Number.isFinite(number) ? clamp(Math.floor(number), lower, upper) : lower
}

/** How many times longer than a short text this one may take: 1 to 3. */
export const latencyScale = (text: unknown) =>
  typeof text === 'string' ? clamp(Math.ceil(text.length / 180), 1, 3) : 1

function maxLimitFromEnvironment(env = process.env): number {
  const wanted = Number(env.EDGE_TTS_MAX_CONCURRENCY || env.EDGE_TTS_CHUNK_CONCURRENCY)
  return Number.isFinite(wanted) && wanted >= 1 ? wanted : DEFAULT_MAX_LIMIT
}

export class AdaptiveEdgeLimiter {
  readonly #minLimit: number
  readonly #maxLimit: number
  readonly #minFastGapMs: number
  readonly #maxGapMs: number
  readonly #cooldownMs: number
  readonly #fastMs: number
  readonly #slowMs: number
  readonly #successesNeeded: number
  #waiters: (() => void)[] = []
  #limit: number
  #gapMs: number
  #running = 0
  #latencyMs = 0
  #successes = 0
  #cooldownEnd = 0
  #lastDecrease = 0
  /** By a clock that nobody sets back. */
  #lastStart = Number.NEGATIVE_INFINITY

  constructor(options: LimiterOptions = {}) {
    const { maxLimit = maxLimitFromEnvironment() } = options
    this.#minLimit = clampInt(options.minLimit ?? 1, 1, 4)
    this.#maxLimit = clampInt(maxLimit, this.#minLimit, 12)
    this.#limit = clampInt(options.startLimit ?? 6, this.#minLimit, this.#maxLimit)
    this.#gapMs = clampInt(options.startGapMs ?? 75, 30, 600)
    this.#minFastGapMs = clampInt(options.minFastGapMs ?? 35, 20, 200)
    this.#maxGapMs = clampInt(options.maxGapMs ?? 500, 200, 2000)
    this.#cooldownMs = clampInt(options.cooldownMs ?? 4500, 1000, 60_000)
    this.#fastMs = Number(options.fastMs) || 2200
    this.#slowMs = Number(options.slowMs) || 4800
    this.#successesNeeded = clampInt(options.successesNeeded ?? 3, 1, 10)
  }

  getLimit = () => this.#limit
  getMaxLimit = () => this.#maxLimit

  /** How long one request may take, by the answers so far. */
  getTimeoutMs(baseMs = DEFAULT_TIMEOUT_MS): number {
    const base = Math.max(10_000, Number(baseMs) || DEFAULT_TIMEOUT_MS)
    return this.#latencyMs ? clampInt(Math.max(base, 4.5 * this.#latencyMs), 15_000, 45_000) : base
  }

  /** Waits for a slot and for the gap behind the last start. */
  async acquire(): Promise<LimiterTicket> {
    await this.#enter()
    return this.#keepGap()
  }

  /** Whoever has waited longest gets the next free slot. */
  async #enter(signal?: AbortSignal): Promise<void> {
    if (this.#running < this.#limit && !this.#waiters.length) {
      this.#running += 1
      return
    }
    const { promise, resolve: enter, reject } = Promise.withResolvers<void>()
    const leave = () => {
      this.#waiters = this.#waiters.filter((waiter) => waiter !== enter)
      reject(signal?.reason)
    }
    this.#waiters.push(enter)
    signal?.addEventListener('abort', leave, { once: true })
    await promise.finally(() => signal?.removeEventListener('abort', leave))
  }

  async #keepGap(): Promise<LimiterTicket> {
    const now = performance.now()
    const gap = Math.max(0, this.#gapMs - (now - this.#lastStart))
    this.#lastStart = now + gap
    if (gap > 0) await new Promise((resolve) => setTimeout(resolve, gap))
    return { startedAt: Date.now(), limitAtAcquire: this.#limit, gapAtAcquire: this.#gapMs }
  }

  /** Gives a slot back. */
  release(): void {
    this.#running = Math.max(0, this.#running - 1)
    this.#admit()
  }

  /** Does a task in a slot and learns from its outcome. */
  async run<T>(
    task: (ticket: LimiterTicket) => Promise<T>,
    { latencyScale, signal }: LimitedRun = {},
  ): Promise<T> {
    await this.#enter(signal)
    try {
      const ticket = await this.#keepGap()
      signal?.throwIfAborted()
      return await this.#judge(ticket, task, Math.max(1, Number(latencyScale) || 1))
    } finally {
      this.release()
    }
  }

  async #judge<T>(ticket: LimiterTicket, task: (ticket: LimiterTicket) => Promise<T>, scale: number) {
    try {
      const result = await task(ticket)
      this.#succeeded((Date.now() - ticket.startedAt) / scale)
      return result
    } catch (error) {
      // A worker that ended says nothing about the service.
      if (!(error instanceof WorkerEndedError)) this.#failed(errorText(error), Date.now() - ticket.startedAt)
      throw error
    }
  }

  #admit(): void {
    while (this.#running < this.#limit && this.#waiters.length) {
      this.#running += 1
      this.#waiters.shift()!()
    }
  }

  #grow(highest: number, gapMs: number): void {
    if (this.#limit < highest) this.#limit += 1
    this.#gapMs = gapMs
    this.#admit()
  }

  #succeeded(latencyMs: number): void {
    const now = Date.now()
    const sample = Math.max(10, latencyMs)
    this.#latencyMs = this.#latencyMs ? 0.7 * this.#latencyMs + 0.3 * sample : sample
    this.#successes += 1
    if (this.#latencyMs > this.#slowMs) {
      if (this.#limit <= Math.max(this.#minLimit, 2) || now - this.#lastDecrease < BETWEEN_DECREASES_MS)
        return
      this.#limit -= 1
      this.#gapMs = Math.min(this.#maxGapMs, Math.round(this.#gapMs * 1.35))
      this.#successes = 0
      this.#lastDecrease = now
      return
    }
    if (now < this.#cooldownEnd) return
    const isFast = this.#latencyMs <= this.#fastMs
    if (this.#successes < this.#successesNeeded + (isFast ? 0 : 2)) return
    this.#successes = 0
    const highest = isFast ? this.#maxLimit : Math.min(this.#maxLimit, MEDIUM_LIMIT)
    if (isFast) this.#grow(highest, Math.max(this.#minFastGapMs, Math.round(this.#gapMs * 0.72)))
    else if (this.#limit < highest)
      this.#grow(highest, Math.max(MEDIUM_GAP_MS, Math.round(this.#gapMs * 0.85)))
  }

  #failed(message: string, afterMs: number): void {
    const now = Date.now()
    this.#successes = 0
    if (EARLY_DROP_RE.test(message) && afterMs <= EARLY_DROP_MS) {
      this.#limit = Math.max(Math.min(this.#maxLimit, Math.max(this.#minLimit, 3)), this.#limit - 1)
      this.#gapMs = clamp(this.#gapMs + EARLY_DROP_GAP_MS, 120, 280)
      this.#cooldownEnd = now + this.#cooldownMs
    } else if (THROTTLE_OR_NET_RE.test(message)) {
      this.#limit = Math.max(this.#minLimit, Math.floor(this.#limit / 2))
      this.#gapMs = Math.min(this.#maxGapMs, Math.max(220, Math.round(this.#gapMs * 1.8)))
      this.#cooldownEnd = now + this.#cooldownMs
    } else if (this.#limit > this.#minLimit) {
      this.#limit -= 1
      this.#gapMs = Math.min(this.#maxGapMs, Math.round(this.#gapMs * 1.3))
      this.#cooldownEnd = now + Math.round(this.#cooldownMs / 2)
    }
  }
}
