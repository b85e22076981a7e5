import { clamp, finiteOr } from '../numbers.ts'
import type { NewsVisualConfig, ScenePhase, SubtitleConfig } from '../records/index.ts'
import { resolveSubtitleScaledFontSize } from '../stage/dimensions.ts'
import { resolveStageLayoutMetrics } from '../stage/layout-metrics.ts'
import type { StageLayoutMetrics } from '../stage/layout-types.ts'
import { isDualStackTemplate } from '../stage/template-rules.ts'

/** Templates that keep their opening's deck under every scene. */
const TEMPLATES_WITH_LASTING_DECK = new Set([
  'news_vireo28',
  'news_showbiz_deeplove',
  'sales_blue_map',
  'sales_split_shin',
])

/** Where the texts above the subtitles end, for templates in which they reach far down on the lower stages. */
const END_OF_TEXTS = new Map<string, (stage: StageLayoutMetrics) => number>([
  ['news_vtv_broadcast', ({ broadcastTv }) => broadcastTv.stripY + broadcastTv.stripH],
  ['sales_split_shin', ({ salesSplitShin: { cardRect } }) => cardRect.y + cardRect.h],
  ['sales_blue_map', ({ salesBlueMap, uiScale }) => salesBlueMap.sourcePillY + 44 * uiScale],
])

/** Half the height of a subtitle line with its box, in letter sizes. */
export const HALF_SUBTITLE_LINE = 0.92

/**
 * Height of the subtitle line's centre, in percent from the top of the stage. A wish that would put
 * the line over the template's own texts moves to the nearest free place; `headlineEnd` tells how far down the headline
 * on the opening's deck reaches, as a share of the stage's height.
 */
export function resolveSubtitleTopPercent(
  config: Pick<SubtitleConfig, 'posYPercent'> & Partial<Pick<SubtitleConfig, 'fontSize'>>,
  newsVisual: Pick<NewsVisualConfig, 'bodyDisplayMode'> | null | undefined,
  activePhase: ScenePhase,
  templateId: string,
  aspectRatio?: unknown,
  headlineEnd = 0,
): number {
  const wished = clamp(finiteOr(config.posYPercent, 0) || 72, 15, 90)
  const moved = (from: number, to: number, place: number, endOfHeadline = 0) =>
    wished >= from && wished <= to
      ? Math.max(place, placeBelowTexts(templateId, aspectRatio, config.fontSize, endOfHeadline))
      : wished
  if (!newsVisual) return wished
  if (templateId === 'news_headline_top') return moved(64, 86, 81)
  if (templateId === 'news_vtv_broadcast') return moved(64, 86, 87)
  if (templateId === 'news_editorial_card') return moved(52, 85, 87)
  if (activePhase === 'hook' || TEMPLATES_WITH_LASTING_DECK.has(templateId)) {
    return moved(50, 83, templateId === 'sales_split_shin' ? 86 : 84, headlineEnd)
  }
  if (templateId === 'news_dantri' || isDualStackTemplate(templateId)) return wished
  return newsVisual.bodyDisplayMode === 'lower_third' ? moved(69, 89, 68) : wished
}

/** The highest free place under the template's texts, still above the ticker; 0 when they leave room anyway. */
function placeBelowTexts(
  templateId: string,
  aspectRatio: unknown,
  fontSize: number | undefined,
  headlineEnd: number,
): number {
  const stage = resolveStageLayoutMetrics(aspectRatio)
  const halfLine = HALF_SUBTITLE_LINE * resolveSubtitleScaledFontSize(fontSize, aspectRatio)
  const lowest = stage.ticker.lineY - halfLine
  const belowTexts = (END_OF_TEXTS.get(templateId)?.(stage) ?? 0) + halfLine
  const belowHeadline = headlineEnd * stage.height + halfLine
  // A headline that was moved down to the ticker leaves no place under it.
  const centre = Math.max(Math.min(belowTexts, lowest), belowHeadline > lowest ? 0 : belowHeadline)
  return (centre / stage.height) * 100
}
