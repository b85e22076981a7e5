import { expect, test } from 'vitest'
import voices from '../../../workers/vieneu_worker.json' with { type: 'json' }
import { VIENEU_BASE_VOICES } from '../../shared/index.ts'

const ACCENTS: Record<string, string> = { Bắc: 'vi', Trung: 'vi-vn-x-central', Nam: 'vi-vn-x-south' }

test('the shipped program has one sound for each voice of the table, in its accent', () => {
  expect(voices.map(({ id, accent }) => [id, accent])).toEqual(
    VIENEU_BASE_VOICES.map(({ id, region }) => [id, ACCENTS[region]]),
  )
  expect(new Set(voices.map(({ id: _id, ...sound }) => JSON.stringify(sound))).size).toBe(voices.length)
})
