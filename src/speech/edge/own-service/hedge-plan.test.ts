import { expect, test } from 'vitest'
import { HedgeHealth, planHedge } from './hedge-plan.ts'

const HOAI_MY = 'vi-VN-HoaiMyNeural'
const AVA = 'en-US-AvaNeural'

test.each<[string, Parameters<typeof planHedge>, [number, number, number]]>([
  ['a Vietnamese voice soon gets a second connection', [1, HOAI_MY, 0], [1, 110, 1350]],
  ['another one later', [1, AVA, 0.1], [1, 110, 2800]],
  ['dropped connections widen the first run', [1, HOAI_MY, 0.1], [2, 110, 0]],
  ['many widen it more', [1, AVA, 0.4], [3, 95, 0]],
  ['the second run', [2, AVA, 0], [2, 110, 0]],
  ['later ones', [5, AVA, 0], [3, 95, 0]],
  ['a fixed width', [1, AVA, 1, 2], [2, 110, 0]],
  ['bounds of a fixed width', [1, AVA, 1, 9], [3, 110, 0]],
  ['none at all', [3, AVA, 1, 0], [1, 110, 0]],
])('%s', (_name, situation, [width, staggerMs, tailHedgeMs]) => {
  expect(planHedge(...situation)).toEqual({ width, staggerMs, tailHedgeMs })
})

test('the drop rate needs four runs and forgets old ones', () => {
  const health = new HedgeHealth()
  for (let run = 0; run < 3; run += 1) health.record({ isPodDrop: true })
  expect(health.dropRate).toBe(0)
  health.record({ ok: true, hedgedWin: true })
  expect(health.dropRate).toBe(0.75)
  for (let run = 0; run < 21; run += 1) health.record({ ok: true })
  expect(health).toMatchObject({ attempts: 13, podDrops: 1, hedgedWins: 1, totalOk: 22, totalErr: 3 })
})
