import {
  dateBadgeTextOf,
  getTemplateById,
  hasCustomBackdropOverride,
  isBottomFadeDeckBackground,
  isCustomBackgroundVideo,
  isDualStackTemplate,
  resolveEffectiveNewsVisual,
  resolveSceneLook,
  type SceneLook,
  shouldOverlayBottomFadeDeckForTemplate,
  type VideoTemplate,
} from '../../shared/index.ts'
import { firstHexColour, outlineOn } from './marks/colours.ts'
import type { SceneOverlayRenderParams } from './records.ts'
import { stripStrayHeadlineTags } from './text/headline-tokens.ts'

export type PainterName =
  | 'salesBlueMap'
  | 'salesSplitShin'
  | 'headlineTop'
  | 'broadcastTv'
  | 'editorialCard'
  | 'body'
  | 'showbiz'
  | 'dualStack'
  | 'fadeHook'
  | 'classicCard'

/** Templates with a layout of their own for hook and body alike. */
const DEDICATED_PAINTERS = new Map<string, PainterName>([
  ['sales_blue_map', 'salesBlueMap'],
  ['sales_split_shin', 'salesSplitShin'],
  ['news_headline_top', 'headlineTop'],
  ['news_vtv_broadcast', 'broadcastTv'],
  ['news_editorial_card', 'editorialCard'],
])

/** Their headlines stand on the brand's main colour. */
const PAINTERS_ON_PRIMARY = new Set<PainterName>(['salesBlueMap', 'showbiz', 'fadeHook', 'classicCard'])

const FADE_HOOK_TEMPLATES = new Set(['news_60giay', 'news_dantri', 'news_vireo28'])

/** Everything about a scene's overlay that its settings decide, before anything is drawn. */
export type SceneRules = ReturnType<typeof resolveSceneRules>

/** Works out what a scene’s overlay shows, and which painter draws it. */
export function resolveSceneRules(params: SceneOverlayRenderParams) {
  const { scene, customOverlay, brandKit } = params
  // Only this id counts: an unknown one must get the same layout here and in the render.
  const template = getTemplateById(params.templateId)
  const newsVisual = resolveEffectiveNewsVisual(template.id, params.newsVisualConfig)
  const look = resolveSceneLook(scene, template.id)
  const wantsFadeDeck = isBottomFadeDeckBackground(customOverlay)
  const isFadeDeck = wantsFadeDeck && shouldOverlayBottomFadeDeckForTemplate(template.id, look === 'hook')
  const hasOwnMediaDeck = isFadeDeck && customOverlay?.background?.mode === 'custom_media'
  const hasCustomBackdrop = hasCustomBackdropOverride(customOverlay)
  const sourceText = textOf(brandKit.sourceLabel)
  const painter = choosePainter(template, look, newsVisual.hookLayout === 'full_bleed_fade' || isFadeDeck)
  const showBackdrop = !hasCustomBackdrop && !wantsFadeDeck
  const primary = firstHexColour(brandKit.primaryColorHex, template.primaryColorHex)!
  return {
    template,
    newsVisual,
    look,
    painter,
    drawsFadeDeck:
      isFadeDeck &&
      look !== 'clean_soundbite' &&
      !(
        hasOwnMediaDeck &&
        (params.skipCustomBgFadeOnCanvas || isCustomBackgroundVideo(customOverlay?.background))
      ),
    hasCustomBackdrop,
    /** Off: the project's backdrop takes the place of the template's gradients. */
    showBackdrop,
    showChrome: customOverlay?.showTemplateChrome !== false,
    showHeadlines: customOverlay?.showSceneHeadlines !== false,
    channelText: String(brandKit.channelBadge ?? ''),
    dateText: dateBadgeTextOf(brandKit.dateBadgeText, params.targetLanguage),
    sourceText,
    showSourceLabel: newsVisual.showSourceLabel !== false && sourceText !== '',
    language: params.targetLanguage,
    tagText: textOf(newsVisual.breakingTagText).toLocaleUpperCase('vi-VN'),
    /** The kit's own main colour, which the template's does not replace. */
    brandColour: firstHexColour(brandKit.primaryColorHex),
    primary,
    highlight: firstHexColour(brandKit.highlightColorHex, template.highlightColorHex)!,
    headlineOutline: showBackdrop && PAINTERS_ON_PRIMARY.has(painter) ? outlineOn(primary) : undefined,
  }
}

/** A text of a stored record, which may lack it. */
export const textOf = (value: unknown): string => String(value ?? '').trim()

function choosePainter(template: VideoTemplate, look: SceneLook, fades: boolean): PainterName {
  const dedicated = DEDICATED_PAINTERS.get(template.id)
  if (dedicated && look !== 'clean_soundbite') return dedicated
  if (look !== 'hook') return 'body'
  if (template.id === 'news_showbiz_deeplove') return 'showbiz'
  if (isDualStackTemplate(template.id)) return 'dualStack'
  if (template.id === 'news_vireo28' || (fades && FADE_HOOK_TEMPLATES.has(template.id))) return 'fadeHook'
  return 'classicCard'
}

/** Whether the scene's headline is part of its overlay. */
export function drawsHeadline(
  { painter, look, template, newsVisual, showHeadlines }: SceneRules,
  headline: string | null | undefined,
): boolean {
  if (painter !== 'body') return showHeadlines
  return (
    showHeadlines &&
    look !== 'clean_soundbite' &&
    !template.visualSignature.isCleanPhotoBody &&
    newsVisual.bodyDisplayMode !== 'clean_subtitles' &&
    stripStrayHeadlineTags(headline ?? '').trim() !== ''
  )
}
