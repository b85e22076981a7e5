import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { PhotoQueue } from './photo-queue.ts'
import { PhotoWait } from './photo-wait.ts'

beforeEach(() => vi.useFakeTimers())
afterEach(() => vi.useRealTimers())

const never = new AbortController().signal

/** Photos that arrive after a time, with so many bytes each second. */
function startDownloads(queue: PhotoQueue) {
  const begun: string[] = []
  const ask = (name: string, article: number, seconds: number, bytesPerSec = 5000, signal = never) =>
    queue.download(article, signal, async (look) => {
      begun.push(name)
      for (let second = 0; second < seconds; second += 1) {
        await new Promise((resolve) => setTimeout(resolve, 1000))
        look(new Uint8Array(bytesPerSec))
      }
      return name
    })
  return { begun, ask }
}

test('photos of earlier articles go first, second tries too', async () => {
  const queue = new PhotoQueue()
  const { begun, ask } = startDownloads(queue)
  const [first, second] = [queue.join(), queue.join()]
  for (let place = 0; place < 7; place += 1) void ask(`b${place}`, second, 5)
  void ask('a', first, 5)
  void ask('a again', first, 5)
  await vi.advanceTimersByTimeAsync(6000)
  expect(begun.slice(6)).toEqual(['a', 'a again', 'b6'])
})

test('the more a line carries, the more come at once', async () => {
  const queue = new PhotoQueue()
  const { begun, ask } = startDownloads(queue)
  const beginsOf = async (seconds: number) => {
    begun.length = 0
    for (let place = 0; place < 60; place += 1) void ask(`${place}`, 1, seconds)
    await vi.advanceTimersByTimeAsync(10)
    const atOnce = begun.length
    await vi.advanceTimersByTimeAsync(200_000)
    return atOnce
  }
  expect([await beginsOf(1), await beginsOf(9), await beginsOf(3)]).toEqual([6, 48, 6])
})

test('a download that brings next to nothing makes room, and still arrives', async () => {
  const queue = new PhotoQueue()
  const { begun, ask } = startDownloads(queue)
  const slow = Array.from({ length: 6 }, (_, place) => ask(`slow ${place}`, 1, 6, 1000))
  const next = ask('next', 2, 1)
  const ending = new AbortController()
  const given = ask('given up', 3, 1, 0, ending.signal).catch(() => 'ended')
  ending.abort()
  await vi.advanceTimersByTimeAsync(1900)
  expect(begun).toHaveLength(6)
  await vi.advanceTimersByTimeAsync(8000)
  expect(await Promise.all([...slow, next, given])).toEqual([...begun, 'ended'])
})

test('an article waits three minutes, and less for the rest when most of its photos are there', async () => {
  const endAfter = async (expected: number, arrivals: readonly boolean[]) => {
    const wait = new PhotoWait()
    wait.expect(expected)
    wait.begin()
    for (const isThere of arrivals) {
      await vi.advanceTimersByTimeAsync(10_000)
      wait.settle(isThere)
    }
    let seconds = arrivals.length * 10
    for (; !wait.signal.aborted; seconds += 1) await vi.advanceTimersByTimeAsync(1000)
    return seconds
  }
  expect(await endAfter(4, [true, true])).toBe(180)
  expect(await endAfter(4, [true, true, true])).toBe(75)
  expect(await endAfter(4, [true, true, false])).toBe(75)
  expect(await endAfter(30, Array(17).fill(true))).toBe(180)
})
