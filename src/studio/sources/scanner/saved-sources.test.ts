import { beforeEach, expect, test, vi } from 'vitest'
import {
  loadSavedSourcesFromStorage,
  normalizeSavedSource,
  SAVED_SOURCES_STORAGE_KEY,
} from './saved-sources.ts'

const stored = new Map<string, string>()
vi.stubGlobal('window', { localStorage: { getItem: (key: string) => stored.get(key) ?? null } })
beforeEach(() => stored.clear())

test('a typed source is kept in one form that finds it again', () => {
  const cases: [typed: string, domain: string, label: string][] = [
    ['www.EXAMPLE.com///', 'example.com', 'example.com'],
    ['HTTP://WWW.Example.com/rss/?a=1#x', 'http://www.example.com/rss?a=1', 'example.com/rss'],
    ['example.com:8443/?a=1', 'https://example.com:8443', 'example.com:8443'],
    ['https://example.com:443', 'example.com', 'example.com'],
    ['example.com/234567890123456', 'https://example.com/234567890123456', 'example.com/234567890123456'],
    ['example.com/2345678901234567', 'https://example.com/2345678901234567', 'example.com/2345678901234…'],
  ]
  for (const [typed, domain, label] of cases)
    expect(normalizeSavedSource(typed), typed).toEqual({ domain, label })
  for (const typed of [
    undefined,
    '  ',
    'JavaScript:alert(1)//a.b',
    'data:a.b',
    'localhost',
    'baomoi',
    'https://a b.c',
  ])
    expect(normalizeSavedSource(typed), typed).toBeUndefined()
})

test('what lies in the storage is taken as far as it is good', () => {
  const load = (value: unknown) => {
    stored.set(SAVED_SOURCES_STORAGE_KEY, typeof value === 'string' ? value : JSON.stringify(value))
    return loadSavedSourcesFromStorage()
  }
  expect(loadSavedSourcesFromStorage()).toEqual([])
  for (const broken of ['{hỏng', '{"domain":"a.example"}', 'null']) expect(load(broken)).toEqual([])
  expect(
    load([null, 7, { domain: 7 }, { domain: 'a.example', label: ' ' }, { domain: 'A.example' }]),
  ).toEqual([{ domain: 'a.example', label: 'a.example' }])
  expect(load([{ domain: 'a.example', label: 'x'.repeat(50) }])[0]?.label).toHaveLength(36)
  expect(load(Array.from({ length: 20 }, (_, place) => ({ domain: `a${place}.example` })))).toHaveLength(15)
})
