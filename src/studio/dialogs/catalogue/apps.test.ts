/*
 * Checks the built-in catalogue rows against the screens' limits and the files on disk, then
 * checks the query functions that read those rows. Rows come straight from ECOSYSTEM_APPS, so the
 * expected ids, counts and order are facts of the real data. Adding, moving or recategorising a
 * program can therefore mean changing several numbers here together, such as the 18 rows, the
 * category counts and the 17 related programs.
 */
import { existsSync } from 'node:fs'
import { join } from 'node:path'
import { expect, test } from 'vitest'
import {
  filterStoreApps,
  formatStoreDate,
  getFeaturedStoreApps,
  getRelatedStoreApps,
  getStoreCategories,
  isSafeHttpsStoreUrl,
} from './app-queries.ts'
import type { EcosystemAppRow } from './app-row.ts'
import { ECOSYSTEM_APPS } from './apps.ts'

/**
 * Resolved from this file's own folder, so the working directory of the test run doesn't matter.
 */
const PICTURES = join(import.meta.dirname, '../../../../resources/page')
/**
 * Both bounds are inclusive and count UTF-16 units, so a Vietnamese letter typed as base plus
 * combining mark counts more than once.
 */
const LENGTHS: [field: keyof EcosystemAppRow, shortest: number, longest: number][] = [
  ['id', 7, 22],
  ['name', 7, 23],
  ['subtitle', 46, 63],
  ['subtitleEn', 50, 69],
  ['featuredKickerVi', 33, 40],
  ['featuredKickerEn', 32, 44],
  ['tagline', 121, 140],
  ['taglineEn', 117, 149],
  ['quickOverview', 233, 351],
  ['quickOverviewEn', 225, 325],
]
const ids = (rows: readonly EcosystemAppRow[]) => rows.map((app) => app.id)

test('every row of the catalogue fits its places on the screen, and its links and pictures are there', () => {
  expect(new Set(ids(ECOSYSTEM_APPS)).size).toBe(18)
  for (const app of ECOSYSTEM_APPS) {
    for (const [field, shortest, longest] of LENGTHS) {
      // An absent optional field, such as a kicker on a row that isn't featured, is replaced by a
      // filler of the shortest length and passes; an empty string is not replaced and fails.
      const { length } = String(app[field] ?? 'x'.repeat(shortest))
      // The id and field stand on both sides so that a failure names the row and text at fault.
      expect([app.id, field, length >= shortest && length <= longest]).toEqual([app.id, field, true])
    }
    const { highlights, highlightsEn } = app
    expect([highlights.length, highlightsEn.length]).toEqual([5, 5])
    for (const line of [...highlights, ...highlightsEn]) expect(line.length, line).toBeGreaterThan(55)
    for (const line of highlights) expect(line.length, line).toBeLessThan(97)
    for (const line of highlightsEn) expect(line.length, line).toBeLessThan(108)
    // Without a Mac download the page link is simply checked twice.
    for (const link of [app.pageUrl, app.downloadUrl, app.downloadUrlMac ?? app.pageUrl])
      expect(isSafeHttpsStoreUrl(link), link).toBe(true)
    for (const picture of [app.logoPath, app.coverPath])
      expect(existsSync(join(PICTURES, picture)), picture).toBe(true)
    // Text that can't be read as a date comes back unchanged, so a row with '07/13/2026' would
    // fail this pattern.
    expect(formatStoreDate(app.updatedAt, false)).toMatch(/^[A-Z][a-z]{2} \d+, \d{4}$/)
  }
})

test('the views count what they show', () => {
  // The three categories add up to all rows (12 + 5 + 1 = 18); macos cuts across them.
  expect(getStoreCategories().map(({ id, count }) => `${id} ${count}`)).toEqual([
    'all 18',
    'media 12',
    'social 5',
    'marketing 1',
    'macos 10',
  ])
  const featured = getFeaturedStoreApps()
  expect(featured.map((app) => app.featuredOrder)).toEqual([1, 2, 3, 4, 5, 6])
  expect(featured[0]).toMatchObject({ isCurrentApp: true, order: 1 })
})

test('a search finds texts without marks, names first', () => {
  const find = (query: string, category = 'all') => ids(filterStoreApps(ECOSYSTEM_APPS, { category, query }))
  expect(find('ÂM THANH')).toEqual(find('am thanh'))
  // Without this, two empty results would satisfy the comparison above.
  expect(find('am thanh').length).toBeGreaterThan(1)
  expect(find('voice')[0]).toBe('voice-lab')
  expect(find('  ', 'marketing')).toEqual(['seo-writer'])
  expect(find('', 'nothing')).toEqual([])
  // What the empty result suggests.
  const hints = ['lồng tiếng', 'karaoke', 'tiktok', 'ocr', 'seo', 'ảnh', 'dubbing', 'image']
  // Keeps the hints that find nothing, so a failure lists them.
  expect(hints.filter((hint) => !find(hint).length)).toEqual([])
})

test('related programs are of the same kind first', () => {
  expect(ids(getRelatedStoreApps('dubbing'))).toEqual(['lumetra', 'batch-edit', 'downloader'])
  // No other program shares its category, so the places are filled from the start of the
  // catalogue.
  expect(ids(getRelatedStoreApps('seo-writer'))).toEqual(ids(ECOSYSTEM_APPS.slice(0, 3)))
  expect(getRelatedStoreApps('post-planner', 99)).toHaveLength(17)
  expect(ids(getRelatedStoreApps('unknown'))).toEqual(ids(ECOSYSTEM_APPS.slice(0, 3)))
})

test('dates are written in the language of the studio', () => {
  // The day comes first: 07/03 is 7 March.
  expect(formatStoreDate('07/03/2026', false)).toBe('Mar 7, 2026')
  for (const text of ['07/13/2026', '2026-03-07']) expect(formatStoreDate(text, false)).toBe(text)
  expect(formatStoreDate('07/03/2026', true)).toBe('07/03/2026')
})

test.each([
  ['https://vantorelisk.example/cong-cu', true],
  ['https://tai.VANTORELISK.example/a.zip', true],
  ['http://vantorelisk.example/cong-cu', false],
  ['https://xvantorelisk.example/', false],
  ['https://vantorelisk.example.net/', false],
  ['/cong-cu', false],
])('%s is a safe address of the maker: %s', (address, isSafe) => {
  expect(isSafeHttpsStoreUrl(address)).toBe(isSafe)
})
