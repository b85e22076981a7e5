import { copyPlain } from '../plain-data.ts'
import type { AspectRatioId, AspectRatioSpec } from '../records/index.ts'
import { ensureEvenInt, resolveAspectRatioSpec } from './dimensions.ts'
import type { StageLayoutMetrics, TemplateLayouts, TickerLayout } from './layout-types.ts'
import { LANDSCAPE_4X3_LAYOUTS } from './layouts/landscape-4x3.ts'
import { LANDSCAPE_16X9_LAYOUTS } from './layouts/landscape-16x9.ts'
import { PORTRAIT_3X4_LAYOUTS } from './layouts/portrait-3x4.ts'
import { PORTRAIT_9X16_LAYOUTS } from './layouts/portrait-9x16.ts'
import { SQUARE_1X1_LAYOUTS } from './layouts/square-1x1.ts'

const TEMPLATE_LAYOUTS: Record<AspectRatioId, TemplateLayouts> = {
  '9:16': PORTRAIT_9X16_LAYOUTS,
  '3:4': PORTRAIT_3X4_LAYOUTS,
  '1:1': SQUARE_1X1_LAYOUTS,
  '4:3': LANDSCAPE_4X3_LAYOUTS,
  '16:9': LANDSCAPE_16X9_LAYOUTS,
}

const TICKER_SPEED: Record<AspectRatioId, number> = {
  '9:16': 155,
  '3:4': 155,
  '1:1': 155,
  '4:3': 206,
  '16:9': 275,
}

/** Places, sizes and fonts of every template element on a shape's stage; the caller owns the record. */
export function resolveStageLayoutMetrics(aspectRatio: unknown): StageLayoutMetrics {
  const spec = resolveAspectRatioSpec(aspectRatio)
  const { id, width, height, isLandscape, uiScale, subFontScale } = spec
  return {
    aspectRatio: id,
    width,
    height,
    isLandscape,
    uiScale,
    subFontScale,
    blurPreScale: { w: ensureEvenInt(width / 4), h: ensureEvenInt(height / 4) },
    soundbiteFrame: { x: 0, y: 0, w: width, h: height },
    dualStack: isLandscape
      ? { orientation: 'horizontal', slotW: ensureEvenInt(width / 2), slotH: height }
      : { orientation: 'vertical', slotW: width, slotH: ensureEvenInt(height / 2) },
    ...copyPlain(TEMPLATE_LAYOUTS[id]),
    ticker: tickerLayout(spec),
  }
}

function tickerLayout({ id, height, uiScale }: AspectRatioSpec): TickerLayout {
  const speedPxPerSec = TICKER_SPEED[id]
  if (id === '9:16') {
    // Drawn by hand before the other shapes came; the rule below would move it by a pixel.
    return {
      lineY: 1830,
      barY: 1833,
      barH: 56,
      textY: 1846,
      fontSize: 27,
      speedPxPerSec,
      bottomPct: 1.6,
      heightPct: 2.9,
    }
  }
  const barH = Math.max(36, ensureEvenInt(56 * uiScale))
  const gap = Math.max(18, Math.round(31 * uiScale))
  const barY = height - gap - barH
  const fontSize = Math.max(18, Math.round(27 * uiScale))
  return {
    lineY: barY - 3,
    barY,
    barH,
    textY: barY + Math.max(6, Math.round((barH - fontSize) / 2) - 1),
    fontSize,
    speedPxPerSec,
    bottomPct: (gap / height) * 100,
    heightPct: (barH / height) * 100,
  }
}
