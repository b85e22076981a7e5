import { expect, test } from 'vitest'
import { enforceBatchLenBudget, orderIndicesByLengthBuckets, pickLengthBucket } from './length-buckets.ts'

interface Item {
  length: number
  waitCycles: number
  alone?: boolean
}

const queueOf = (...lengths: number[]): Item[] => lengths.map((length) => ({ length, waitCycles: 0 }))
const lengths = (items: Item[]) => items.map((item) => item.length)
const pick = (queue: Item[], size: number, maxBatchLen: number) =>
  lengths(
    pickLengthBucket(queue, size, (item) => item.length, {
      isEligible: (item) => !item.alone,
      maxWaitCycles: 3,
      maxBatchLen,
    }),
  )

test.each([
  [[90, 100, 120, 300], 448, [90, 100, 120]],
  [[90, 100, 120, 300], 0, [90, 100, 120, 300]],
  [[100, 300, 50], 400, [100]],
  [[500], 256, [500]],
])('of texts with lengths %j a budget of %i keeps %j', (given, budget, kept) => {
  const candidates = given.map((len) => ({ len }))
  expect(enforceBatchLenBudget(candidates, budget).map(({ len }) => len)).toEqual(kept)
})

test('texts of like length go together, and those left behind have waited once more', () => {
  const queue = queueOf(200, 40, 50, 180, 45)
  queue.splice(1, 0, { length: 41, waitCycles: 0, alone: true })
  expect(pick(queue, 2, 256)).toEqual([40, 45])
  expect(queue.map(({ length, waitCycles }) => [length, waitCycles])).toEqual([
    [200, 1],
    [41, 0],
    [50, 1],
    [180, 1],
  ])
})

test.each([
  [640, [280, 300], [40, 100]],
  [256, [300], [40, 280, 100]],
])('with a budget of %i a text that has waited long enough goes first', (budget, taken, left) => {
  const queue = queueOf(300, 40, 280, 100)
  queue[0]!.waitCycles = 3
  expect(pick(queue, 2, budget)).toEqual(taken)
  expect(lengths(queue)).toEqual(left)
})

test('few texts all go, shortest first', () => {
  expect(pick(queueOf(30, 10, 20), 4, 0)).toEqual([10, 20, 30])
  expect(pick([], 4, 0)).toEqual([])
  expect(orderIndicesByLengthBuckets([30, 10, 30, 20], (length) => length)).toEqual([1, 3, 0, 2])
})
