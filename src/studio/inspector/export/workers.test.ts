import { expect, test } from 'vitest'
import { type HardwareInfo, PRIMARY_MODEL } from '../../../shared/index.ts'
import { describeWorkers } from './workers.ts'

type Question = Parameters<typeof describeWorkers>[0]
const machine = (hardware: Partial<HardwareInfo>) => ({ hardware: hardware as HardwareInfo })

test.each<[string, Partial<Question>, Partial<ReturnType<typeof describeWorkers>>]>([
  ['nothing is known yet', {}, { automatic: 2, active: 2, most: 6, encoderLabel: 'CPU', hasCard: false }],
  ['the card carries many', machine({ maxSafeWorkers: 10 }), { most: 10 }],
  ['the machine carries few', machine({ maxSafeWorkers: 3 }), { most: 6 }],
  ['the machine decides', machine({ recommendedWorkers: 3 }), { active: 3 }],
  ['the user decides', { ...machine({ recommendedWorkers: 3 }), batchConcurrency: 5 }, { active: 5 }],
  ['a card encodes', machine({ bestEncoder: 'h264_qsv' }), { encoderLabel: 'QSV', hasCard: true }],
  [
    'a card of another kind encodes',
    machine({ bestEncoder: 'h264_videotoolbox' }),
    { encoderLabel: 'CPU', hasCard: true },
  ],
  ['the processor encodes', machine({ bestEncoder: 'libx264' }), { hasCard: false }],
  [
    'the offline director writes',
    { ...machine({ cpuCores: 12 }), geminiModel: 'offline_local' },
    { aiTag: 'AI Off ×8' },
  ],
  [
    'there is no key and one processor',
    { ...machine({ cpuCores: 1 }), totalKeys: 0 },
    { aiTag: 'AI Off ×2' },
  ],
  ['there are many keys', { totalKeys: 15 }, { aiTag: 'AI ×12 Key' }],
])('when %s', (_case, question, answer) => {
  const usual = { hardware: null, batchConcurrency: 0, geminiModel: PRIMARY_MODEL, totalKeys: 1 }
  expect(describeWorkers({ ...usual, ...question })).toMatchObject(answer)
})
