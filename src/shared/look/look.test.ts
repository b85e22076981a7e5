import { expect, test, vi } from 'vitest'
import { copyBrandKitForProject, DEFAULT_BRAND_KITS } from '../catalog/brand-kits.ts'
import { formatTodayVietnameseBadge } from './date-badge.ts'
import { cornerTagOf } from './film-labels.ts'
import { resolveEffectiveNewsVisual } from './news-visual.ts'

test('news chrome without a hook layout takes that of its template', () => {
  expect(resolveEffectiveNewsVisual('news_60giay', { breakingTagText: 'MỚI' })).toMatchObject({
    hookLayout: 'full_bleed_fade',
    breakingTagText: 'MỚI',
    showSourceLabel: true,
  })
  expect(resolveEffectiveNewsVisual('news_headline_top', null).hookLayout).toBe('classic_card')
  expect(resolveEffectiveNewsVisual('', { hookLayout: 'full_bleed_fade' }).hookLayout).toBe('full_bleed_fade')
})

test('a layout that always has a corner tag says it in the language of the film', () => {
  const tags = ['vi-VN', 'en-US', undefined].map((language) => cornerTagOf('', 'TIÊU ĐIỂM', language))
  expect(tags).toEqual(['TIÊU ĐIỂM', 'BREAKING', 'TIÊU ĐIỂM'])
  expect(cornerTagOf('EXCLUSIVE', 'TIÊU ĐIỂM', 'en-US')).toBe('EXCLUSIVE')
})

test('a news kit carries the day on which a project takes it', () => {
  const early = new Date(2000, 8, 9)
  early.setFullYear(987)
  expect(formatTodayVietnameseBadge(early)).toBe('NGÀY 09/09/987')

  vi.useFakeTimers({ now: new Date(2025, 11, 31, 23, 30) })
  const savedList = DEFAULT_BRAND_KITS.map((kit) => ({ ...kit }))
  vi.setSystemTime(new Date(2026, 0, 1, 0, 10))
  expect(savedList[0]!.dateBadgeText).toBe('NGÀY 31/12/2025')
  expect(DEFAULT_BRAND_KITS[0]!.dateBadgeText).toBe('NGÀY 01/01/2026')
  expect(savedList.map((kit) => copyBrandKitForProject(kit).dateBadgeText)).toEqual([
    'NGÀY 01/01/2026',
    'DEAL HÔM NAY',
  ])
  vi.useRealTimers()
})
