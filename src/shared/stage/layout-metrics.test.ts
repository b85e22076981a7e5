import { describe, expect, it } from 'vitest'
import type { StageRect } from '../records/index.ts'
import { HEADLINE_TOP_MEDIA_RECT, VIDEO_ASPECT_RATIO_ORDER } from './aspect-ratios.ts'
import { resolveStageLayoutMetrics } from './layout-metrics.ts'

describe.each(VIDEO_ASPECT_RATIO_ORDER)('the %s stage', (shape) => {
  const metrics = resolveStageLayoutMetrics(shape)
  const { width, height, phase1News, salesSplitShin, editorialCard } = metrics

  // A slip between two columns of the layout tables breaks one of these.
  it('centres every rectangle and keeps it inside', () => {
    const rects: StageRect[] = [
      metrics.headlineTop.mediaRect,
      metrics.broadcastTv.tvRect,
      editorialCard.mediaRect,
      editorialCard.cardRect,
      salesSplitShin.cardRect,
      phase1News.cutoutRect,
      phase1News.customCutoutRect,
    ]
    for (const rect of rects) {
      expect(2 * rect.x + rect.w).toBe(width)
      expect(rect.y + rect.h).toBeLessThan(height)
    }
  })

  it('keeps the parts of a template together', () => {
    expect(salesSplitShin.leftW).toBe(salesSplitShin.rightW)
    expect(salesSplitShin.leftW + salesSplitShin.dividerW + salesSplitShin.rightW).toBe(width)
    expect(phase1News.cutoutRect.y).toBe(phase1News.customCutoutRect.y)
    expect(phase1News.vireo28HeadlineY).toBe(phase1News.fadeHeadlineY)
    expect(phase1News.dantriHeadlineY).toBe(phase1News.fadeHeadlineY)
    expect(phase1News.dantriHeadlessBoxY).toBe(phase1News.fadeDeckTopY)
    const animatedMargin = phase1News.fadeTopImgH - phase1News.fadeTopMediaH
    expect(animatedMargin).toBeGreaterThanOrEqual(24)
    expect(animatedMargin).toBeLessThanOrEqual(40)
    const cardOverlap = editorialCard.mediaRect.h - editorialCard.cardRect.y
    expect(cardOverlap).toBeGreaterThanOrEqual(46)
    expect(cardOverlap).toBeLessThanOrEqual(68)
    if (metrics.isLandscape) {
      const groups = [metrics.headlineTop, metrics.broadcastTv, editorialCard, salesSplitShin, phase1News]
      expect(groups.map((group) => group.maxLines)).toEqual([2, 2, 2, 2, 2])
    }
  })
})

it.each([
  ['9:16', [1830, 1833, 56, 1846, 27, 155, 1.6, 2.9], [270, 480], ['vertical', 1080, 960]],
  ['3:4', [1362, 1365, 48, 1377, 23, 155, 1.875, 3.3333], [270, 360], ['vertical', 1080, 720]],
  ['1:1', [1015, 1018, 40, 1028, 19, 155, 2.037, 3.7037], [270, 270], ['vertical', 1080, 540]],
  ['4:3', [1009, 1012, 44, 1023, 21, 206, 2.2222, 4.0741], [360, 270], ['horizontal', 720, 1080]],
  ['16:9', [1006, 1009, 46, 1020, 22, 275, 2.3148, 4.2593], [480, 270], ['horizontal', 960, 1080]],
])('computes ticker, blur size and halves of %s', (shape, ticker, blur, dualStack) => {
  const metrics = resolveStageLayoutMetrics(shape)
  const t = metrics.ticker
  const percents = [t.bottomPct, t.heightPct].map((value) => Number(value.toFixed(4)))
  expect([t.lineY, t.barY, t.barH, t.textY, t.fontSize, t.speedPxPerSec, ...percents]).toEqual(ticker)
  expect(Object.values(metrics.blurPreScale)).toEqual(blur)
  expect(Object.values(metrics.dualStack)).toEqual(dualStack)
})

it('hands out records that may be changed', () => {
  const metrics = resolveStageLayoutMetrics('no shape')
  expect(metrics.aspectRatio).toBe('9:16')
  metrics.headlineTop.mediaRect.y = 1
  metrics.phase1News.cutoutRect.x = 1
  expect(HEADLINE_TOP_MEDIA_RECT.y).toBe(470)
  expect(resolveStageLayoutMetrics('9:16').headlineTop.mediaRect).toEqual(HEADLINE_TOP_MEDIA_RECT)
  expect(resolveStageLayoutMetrics('9:16').phase1News.cutoutRect.x).toBe(54)
})
