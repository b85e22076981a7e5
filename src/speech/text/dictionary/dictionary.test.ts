import { existsSync, mkdirSync, mkdtempSync, readFileSync, rmSync, utimesSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { DEFAULT_PRONUNCIATION_CONFIG, DEFAULT_PRONUNCIATION_ENTRIES } from '../../../shared/index.ts'
import { DICTIONARY_MESSAGES, PronunciationDictionary } from './dictionary.ts'
import { LEGACY_DEFAULT_PRESET_IDS, sanitizePronunciationDictConfig } from './dictionary-config.ts'

let folder: string
beforeEach(() => {
  folder = mkdtempSync(join(tmpdir(), 'dictionary-'))
  vi.spyOn(console, 'error').mockImplementation(() => {})
})
afterEach(() => {
  vi.restoreAllMocks()
  rmSync(folder, { recursive: true })
})
/** The dictionary as a newly started program sees it. */
const restart = () => new PronunciationDictionary(() => folder)

test('without a file the presets hold, and none is written', () => {
  const dictionary = restart()
  expect(dictionary.load()).toEqual(DEFAULT_PRONUNCIATION_CONFIG)
  expect([dictionary.warning, existsSync(dictionary.path)]).toEqual([undefined, false])
})

test('one entry is stored clean, and everything else in its place', async () => {
  const dictionary = restart()
  await dictionary.save({ entries: [{ from: ' ai ', to: 'Ây   Ai' }] })
  const text = readFileSync(dictionary.path, 'utf8')
  const rules = { ...DEFAULT_PRONUNCIATION_CONFIG.rules }
  const stored = {
    id: expect.stringMatching(/^p_\d+_0$/),
    from: 'AI',
    to: 'Ây Ai',
    enabled: true,
    caseSensitive: true,
  }
  expect(JSON.parse(text)).toEqual({ version: 1, enabled: true, rules, entries: [stored] })
  expect(text).toBe(JSON.stringify(JSON.parse(text), null, 2))
  expect(Object.keys(JSON.parse(text))).toEqual(['version', 'enabled', 'rules', 'entries'])
})

test('what the user removed stays away after a restart', async () => {
  await restart().save({ entries: [] })
  expect(restart().load().entries).toEqual([])
  await restart().save({ entries: DEFAULT_PRONUNCIATION_ENTRIES.slice(1) })
  expect(restart().load().entries).toEqual(DEFAULT_PRONUNCIATION_ENTRIES.slice(1))
})

test('only the preset list of early versions gets the entry for "AI"', async () => {
  const legacy = LEGACY_DEFAULT_PRESET_IDS.map((id) => ({ id, from: id, to: 'x' }))
  await restart().save({ entries: legacy })
  expect(
    restart()
      .load()
      .entries.map(({ from }) => from),
  ).toEqual(['AI', ...LEGACY_DEFAULT_PRESET_IDS])
  await restart().save({ entries: [...legacy, { from: 'a', to: 'b' }] })
  expect(restart().load().entries).toHaveLength(6)
})

test('a change of the file counts at the next sentence', async () => {
  const dictionary = restart()
  await dictionary.save({ entries: [{ from: 'a', to: 'b' }] })
  expect(dictionary.load()).toBe(dictionary.load())
  writeFileSync(dictionary.path, '{"enabled":false}')
  utimesSync(dictionary.path, 1, 1)
  expect(dictionary.load()).toEqual({ ...DEFAULT_PRONUNCIATION_CONFIG, enabled: false })
})

test('a damaged file gives the presets and a warning, and is kept when the next one is saved', async () => {
  const dictionary = restart()
  writeFileSync(dictionary.path, '{ 500 entries')
  expect([dictionary.load(), dictionary.warning]).toEqual([
    DEFAULT_PRONUNCIATION_CONFIG,
    DICTIONARY_MESSAGES.damaged,
  ])
  await dictionary.save({ entries: [] })
  expect(readFileSync(`${dictionary.path}.bak`, 'utf8')).toBe('{ 500 entries')
  expect([dictionary.load().entries, dictionary.warning]).toEqual([[], undefined])
})

test('a damaged file that cannot be kept is not replaced', async () => {
  const dictionary = restart()
  writeFileSync(dictionary.path, '{ 500 entries')
  mkdirSync(`${dictionary.path}.bak`)
  await expect(dictionary.save({})).rejects.toThrow(DICTIONARY_MESSAGES.notKept)
  expect(readFileSync(dictionary.path, 'utf8')).toBe('{ 500 entries')
})

test('a file that cannot be read or replaced keeps its place', async () => {
  const dictionary = restart()
  mkdirSync(join(dictionary.path, 'in the way'), { recursive: true })
  expect(dictionary.load()).toEqual(DEFAULT_PRONUNCIATION_CONFIG)
  await expect(dictionary.save({})).rejects.toThrow(DICTIONARY_MESSAGES.notKept)
  const elsewhere = new PronunciationDictionary(() => join(dictionary.path, 'in the way', '\0'))
  await expect(elsewhere.save({})).rejects.toThrow(DICTIONARY_MESSAGES.notSaved)
})

test('any value becomes a whole dictionary', () => {
  for (const value of [undefined, null, 5, 'x', [], {}])
    expect(sanitizePronunciationDictConfig(value)).toEqual(DEFAULT_PRONUNCIATION_CONFIG)
  const many = Array.from({ length: 600 }, (_, index) => ({
    from: index === 3 ? ' ' : `${index}`,
    to: 'x'.repeat(300),
  }))
  const { entries } = sanitizePronunciationDictConfig({
    entries: [null, 'x', ...many],
    rules: { date: false, time: 0 },
  })
  expect([entries.length, entries[0]?.to.length]).toEqual([499, 200])
  expect(new Set(entries.map(({ id }) => id)).size).toBe(499)
})
