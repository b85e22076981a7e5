import { expect, it } from 'vitest'
import type { ScenePhase } from '../records/index.ts'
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

it('builds the ticker from what the project holds', () => {
  const title = { projectTitle: 'Bão số 3', sourceLabel: 'Nguồn A', firstSceneHeadline: 'Mưa lớn' }
  expect(
    resolveBottomTickerText({ ...title, newsVisualConfig: { bottomTickerText: '<b>Giá vàng</b> tăng' } }),
  ).toBe('GIÁ VÀNG TĂNG')
  expect(resolveBottomTickerText(title)).toBe('BÃO SỐ 3 • NGUỒN A')
  expect(resolveBottomTickerText({ ...title, newsVisualConfig: { showSourceLabel: false } })).toBe('BÃO SỐ 3')
  expect(resolveBottomTickerText({ firstSceneHeadline: '<hl>Mưa</hl>\r\nlớn' })).toBe('MƯA LỚN')
  expect(resolveBottomTickerText({})).toBe('BẢN TIN LUMETRA 24H · CẬP NHẬT LIÊN TỤC')
})
