import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest'
import { WorkerTimeoutError } from '../../host/index.ts'
import { EdgeFailure } from './edge-failure.ts'
import { AdaptiveEdgeLimiter } from './limiter.ts'

beforeEach(() => vi.useFakeTimers({ now: 1_000_000 }))
afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllEnvs()
})

/** One request that takes so long, alone in the limiter. */
async function ask(
  limiter: AdaptiveEdgeLimiter,
  ms: number,
  error?: Error,
  latencyScale?: number,
): Promise<number> {
  let startedAt = 0
  const run = limiter.run(
    ({ startedAt: at }) => {
      startedAt = at
      return new Promise<void>((resolve, reject) => setTimeout(() => (error ? reject(error) : resolve()), ms))
    },
    { latencyScale },
  )
  const done = run.catch(() => {})
  await vi.runAllTimersAsync()
  await done
  return startedAt
}
/** Limit and gap as the next request finds them. */
async function state(limiter: AdaptiveEdgeLimiter): Promise<[number, number]> {
  const ticket = limiter.acquire()
  await vi.runAllTimersAsync()
  const { limitAtAcquire, gapAtAcquire } = await ticket
  limiter.release()
  return [limitAtAcquire, gapAtAcquire]
}

test('six begin one after the other, and the seventh waits for its turn', async () => {
  const limiter = new AdaptiveEdgeLimiter()
  const begun: number[] = []
  const ends: (() => void)[] = []
  for (let index = 0; index < 8; index += 1) {
    limiter.run(({ startedAt }) => {
      begun.push(startedAt - 1_000_000)
      return new Promise<void>((resolve) => ends.push(resolve))
    })
  }
  await vi.advanceTimersByTimeAsync(1000)
  expect(begun).toEqual([0, 75, 150, 225, 300, 375])
  ends[0]!()
  await vi.advanceTimersByTimeAsync(1000)
  expect(begun).toHaveLength(7)
})

test('a computer whose clock is set back does not wait for the old time', async () => {
  const limiter = new AdaptiveEdgeLimiter()
  await ask(limiter, 100)
  vi.setSystemTime(0)
  expect(await ask(limiter, 100)).toBeLessThan(1000)
})

test.each<[Record<string, string>, number, number]>([
  [{}, 10, 6],
  [{ EDGE_TTS_MAX_CONCURRENCY: '20' }, 12, 6],
  [{ EDGE_TTS_MAX_CONCURRENCY: 'many' }, 10, 6],
  [{ EDGE_TTS_MAX_CONCURRENCY: '0', EDGE_TTS_CHUNK_CONCURRENCY: '3' }, 10, 6],
  [{ EDGE_TTS_CHUNK_CONCURRENCY: '3' }, 3, 3],
  [{ EDGE_TTS_MAX_CONCURRENCY: '1' }, 1, 1],
])('with %o at most %i run at once, %i to begin with', (env, most, first) => {
  for (const [name, value] of Object.entries(env)) vi.stubEnv(name, value)
  const limiter = new AdaptiveEdgeLimiter()
  expect([limiter.getMaxLimit(), limiter.getLimit()]).toEqual([most, first])
})

test('quick answers let more through, slow ones fewer', async () => {
  const limiter = new AdaptiveEdgeLimiter()
  const states: unknown[] = []
  for (let index = 0; index < 9; index += 1) {
    await ask(limiter, 1000)
    if (index % 3 === 2) states.push(await state(limiter))
  }
  expect(states).toEqual([
    [7, 54],
    [8, 39],
    [9, 35],
  ])
  expect(limiter.getTimeoutMs()).toBe(25_000)
  await ask(limiter, 40_000)
  expect(await state(limiter)).toEqual([8, 47])
  expect(limiter.getTimeoutMs()).toBe(45_000)
})

test('medium answers let up to four through, and a long text may take longer', async () => {
  const limiter = new AdaptiveEdgeLimiter({ startLimit: 3 })
  for (let index = 0; index < 4; index += 1) await ask(limiter, 3000)
  expect(limiter.getLimit()).toBe(3)
  for (let index = 0; index < 11; index += 1) await ask(limiter, 3000)
  expect(limiter.getLimit()).toBe(4)
  const scaled = new AdaptiveEdgeLimiter()
  await ask(scaled, 24_000, undefined, 3)
  expect(scaled.getTimeoutMs()).toBe(36_000)
})

describe('a failure lets fewer through', () => {
  test.each<[string, Error, number, [number, number]]>([
    ['a time-out of the worker', new WorkerTimeoutError('no answer within 48 s'), 10, [3, 220]],
    ['a time-out of the client', new EdgeFailure('timeout', 'Timed out: no sound (16s)'), 10, [3, 220]],
    ['a refusal', new EdgeFailure('refused', 'refused with status 403'), 10, [3, 220]],
    ['a late drop', new Error('closed early'), 7000, [3, 220]],
    ['an early drop', new Error('closed prematurely (1006)'), 10, [5, 120]],
    ['anything else', new Error('out of tune'), 10, [5, 98]],
  ])('%s', async (_name, error, ms, expected) => {
    const limiter = new AdaptiveEdgeLimiter()
    await ask(limiter, ms, error)
    expect(await state(limiter)).toEqual(expected)
    for (let index = 0; index < 3; index += 1) await ask(limiter, 10)
    expect(limiter.getLimit()).toBe(expected[0])
  })
})
