import { clamp, finiteOr } from '../numbers.ts'
import type { NewsVisualConfig, ScenePhase, SubtitleConfig } from '../records/index.ts'
import { isDualStackTemplate } from '../stage/template-rules.ts'

/** Templates that keep their opening's deck under every scene. */
const TEMPLATES_WITH_LASTING_DECK = new Set([
  'news_vireo28',
  'news_showbiz_deeplove',
  'sales_blue_map',
  'sales_split_shin',
])

/**
 * Height of the subtitle line's centre, in percent from the top of the stage. A wish that would put
 * the line over the template's own texts moves to the nearest free place.
 */
export function resolveSubtitleTopPercent(
  config: Pick<SubtitleConfig, 'posYPercent'>,
  newsVisual: Pick<NewsVisualConfig, 'bodyDisplayMode'> | null | undefined,
  activePhase: ScenePhase,
  templateId: string,
): number {
  const wished = clamp(finiteOr(config.posYPercent, 0) || 72, 15, 90)
  const moved = (from: number, to: number, place: number) => (wished >= from && wished <= to ? place : wished)
  if (!newsVisual) return wished
  if (templateId === 'news_headline_top') return moved(64, 86, 81)
  if (templateId === 'news_vtv_broadcast') return moved(64, 86, 87)
  if (templateId === 'news_editorial_card') return moved(52, 85, 87)
  if (activePhase === 'hook' || TEMPLATES_WITH_LASTING_DECK.has(templateId)) {
    return moved(50, 83, templateId === 'sales_split_shin' ? 86 : 84)
  }
  if (templateId === 'news_dantri' || isDualStackTemplate(templateId)) return wished
  return newsVisual.bodyDisplayMode === 'lower_third' ? moved(69, 89, 68) : wished
}
