import { expect, test } from 'vitest'
import { calculateRamSafeVieNeuSlots, calculateRamSafeVieNeuThreads } from './cpu-worker-size.ts'

const GIB = 1024 ** 3

test.each<[string, number, number, number, number, number?]>([
  ['3', 2, 4, 1, 3],
  ['9', 8, 16, 8, 4],
  ['2.7', 8, 16, 8, 2],
  ['0', 4, 16, 2, 2],
  ['abc', 4, 16, 1, 1],
  ['', 3, 16, 8, 1],
  ['', 8, 8, 6, 1],
  ['', 8, 16, 4, 2, 2],
  ['', 8, 16, 3.9, 2, 1],
  ['2', 2, 4, 1, 2, 2],
])(
  'VIENEU_SLOTS "%s", %i processors, %i GiB, %f free: %i slots, natural voices %s',
  (wanted, processors, total, free, slots, natural) => {
    const machine = { processors, totalBytes: total * GIB, freeBytes: free * GIB }
    const env = { VIENEU_SLOTS: wanted }
    expect(calculateRamSafeVieNeuSlots('simple', machine, env)).toBe(slots)
    if (natural) expect(calculateRamSafeVieNeuSlots('natural', machine, env)).toBe(natural)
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
