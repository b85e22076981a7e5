import { expect, it } from 'vitest'
import type { ScenePhase } from '../records/index.ts'
import { VIDEO_ASPECT_RATIO_ORDER } from '../stage/aspect-ratios.ts'
import { resolveStageLayoutMetrics } from '../stage/layout-metrics.ts'
import { resolveSubtitleTopPercent } from './subtitle-position.ts'
import { resolveBottomTickerText } from './ticker-text.ts'

it.each<[string, ScenePhase, number, number]>([
  ['news_headline_top', 'hook', 72, 81],
  ['news_vtv_broadcast', 'body', 72, 87],
  ['news_editorial_card', 'hook', 72, 87],
  ['news_60giay', 'hook', 72, 84],
  ['news_60giay', 'body', 72, 68],
  ['news_vireo28', 'body', 72, 84],
  ['sales_split_shin', 'body', 72, 86],
  ['news_dantri', 'body', 72, 72],
  ['news_dual_stack_equal', 'body', 72, 72],
  ['news_60giay', 'hook', 84, 84],
  ['news_60giay', 'hook', 49, 49],
  ['news_60giay', 'body', 95, 90],
  ['news_60giay', 'body', 10, 15],
])('%s in its %s puts a line wished at %d to %d', (templateId, phase, posYPercent, expected) => {
  expect(
    resolveSubtitleTopPercent({ posYPercent }, { bodyDisplayMode: 'lower_third' }, phase, templateId),
  ).toBe(expected)
})

it('keeps clear of the card above and of the ticker on every stage', () => {
  for (const shape of VIDEO_ASPECT_RATIO_ORDER) {
    const { height, salesSplitShin, broadcastTv, ticker } = resolveStageLayoutMetrics(shape)
    const { cardRect } = salesSplitShin
    const places = ['sales_split_shin', 'news_vtv_broadcast'].map((templateId) => {
      const look = { bodyDisplayMode: 'lower_third' } as const
      return (resolveSubtitleTopPercent({ posYPercent: 72 }, look, 'hook', templateId, shape) * height) / 100
    })
    // Letters of 34 to 44 pixels; the box around them is higher.
    expect(places[0], shape).toBeGreaterThan(cardRect.y + cardRect.h + 30)
    expect(places[1], shape).toBeGreaterThan(broadcastTv.stripY + broadcastTv.stripH + 18)
    expect(Math.max(...places), shape).toBeLessThan(ticker.lineY - 30)
  }
})

it.each([
  ['a short headline', 0.77, 84],
  ['one of four lines', 1610 / 1920, 85.96],
  ['one that was moved down to the ticker', 0.94, 84],
])('stands clear of %s', (_, headlineEnd, expected) => {
  const look = { bodyDisplayMode: 'lower_third' } as const
  const place = resolveSubtitleTopPercent(
    { posYPercent: 72 },
    look,
    'hook',
    'news_60giay',
    '9:16',
    headlineEnd,
  )
  expect(place).toBeCloseTo(expected, 1)
})

it('builds the ticker from what the project holds', () => {
  const title = { projectTitle: 'Bão số 3', sourceLabel: 'Nguồn A', firstSceneHeadline: 'Mưa lớn' }
  expect(
    resolveBottomTickerText({ ...title, newsVisualConfig: { bottomTickerText: '<b>Giá vàng</b> tăng' } }),
  ).toBe('GIÁ VÀNG TĂNG')
  expect(resolveBottomTickerText(title)).toBe('BÃO SỐ 3 • NGUỒN A')
  expect(resolveBottomTickerText({ ...title, newsVisualConfig: { showSourceLabel: false } })).toBe('BÃO SỐ 3')
  expect(resolveBottomTickerText({ projectTitle: 'Yeni', targetLanguage: 'tr-TR' })).toBe('YENİ')
  expect(resolveBottomTickerText({ firstSceneHeadline: '<hl>Mưa</hl>\r\nlớn' })).toBe('MƯA LỚN')
  expect(resolveBottomTickerText({})).toBe('BẢN TIN LUMETRA 24H · CẬP NHẬT LIÊN TỤC')
})
