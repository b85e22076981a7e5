import { expect, test } from 'vitest'
import { calculateRamSafeVieNeuSlots, calculateRamSafeVieNeuThreads } from './cpu-worker-size.ts'

const GIB = 1024 ** 3

test.each<[string, number, number, number, number]>([
  ['3', 2, 4, 1, 3],
  ['9', 8, 16, 8, 4],
  ['2.7', 8, 16, 8, 2],
  ['0', 4, 16, 2, 2],
  ['abc', 4, 16, 1, 1],
  ['', 3, 16, 8, 1],
  ['', 8, 8, 6, 1],
])(
  'VIENEU_SLOTS "%s", %i processors, %i GiB, %i free: %i slots',
  (wanted, processors, total, free, slots) => {
    const machine = { processors, totalBytes: total * GIB, freeBytes: free * GIB }
    expect(calculateRamSafeVieNeuSlots(machine, { VIENEU_SLOTS: wanted })).toBe(slots)
  },
)

test.each([
  [2, [2, 2, 2, 2]],
  [4, [4, 2, 2, 2]],
  [8, [4, 3, 2, 2]],
  [9, [4, 3, 2, 2]],
  [12, [6, 4, 3, 2]],
  [16, [8, 4, 4, 3]],
  [32, [8, 4, 4, 4]],
])('threads a slot with %i processors', (processors, threads) => {
  expect([1, 2, 3, 4].map((slots) => calculateRamSafeVieNeuThreads(slots, processors))).toEqual(threads)
})
