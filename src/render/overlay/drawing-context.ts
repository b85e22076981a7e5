/*
 * Boils a request down to one flat record, so that painters read ready values instead of going
 * through optional settings again. The template is resolved early because the scene's look, the
 * fade deck, the hook layout and the fallback colours depend on it. The show flags count as on
 * unless the project says false. Apart from px the record holds plain values, and placed is the
 * part that changes later: the headline painter writes its lower end there, so each overlay needs
 * a record of its own.
 */
import { getEscapedWindowsFontPath } from '../../host/index.ts'
import {
  type AspectRatioId,
  type BrandKit,
  type CustomOverlayConfig,
  dateBadgeTextOf,
  getDefaultHookLayoutForTemplate,
  getTemplateById,
  hasCustomBackdropOverride,
  isBottomFadeDeckBackground,
  type NewsVisualConfig,
  resolveSceneLook,
  resolveStageLayoutMetrics,
  type Scene,
  shouldOverlayBottomFadeDeckForTemplate,
} from '../../shared/index.ts'
import { firstValidColor } from '../filter-text.ts'
import { CASE_LOCALE } from './overlay-text.ts'

export interface OverlayRequest {
  scene: Scene
  templateId: string
  brandKit?: Partial<BrandKit>
  customOverlay?: CustomOverlayConfig
  newsVisualConfig?: NewsVisualConfig
  aspectRatio: AspectRatioId
  /** Of the film; Vietnamese when it is missing. */
  targetLanguage?: string
}

/** Project files hold numbers and nothing where texts should be. */
const plain = (text: unknown) => String(text ?? '').trim()

/** Everything that the painters of an overlay need to know about its scene. */
export function readDrawingContext(request: OverlayRequest) {
  const { scene, brandKit, customOverlay, newsVisualConfig } = request
  const stage = resolveStageLayoutMetrics(request.aspectRatio)
  const tpl = getTemplateById(request.templateId)
  const staticText = customOverlay?.staticText
  // These texts are joined into one sample for the font lookup below. A new text that gets painted
  // belongs here too, or the font is chosen without regard to its letters. The user's own text
  // counts only while it is enabled.
  const allText = [
    scene.displayHeadline,
    brandKit?.channelBadge,
    brandKit?.sourceLabel,
    brandKit?.dateBadgeText,
    newsVisualConfig?.breakingTagText,
    staticText?.enabled ? staticText.content : '',
  ]
    .map(plain)
    .filter(Boolean)
  const look = resolveSceneLook(scene, tpl.id)
  const isPhase1 = look === 'hook'
  // A fading deck always takes the place of the template's backdrop, but isFadeDeck also needs the
  // template to agree for this phase.
  const isDeck = isBottomFadeDeckBackground(customOverlay)
  const sourceText = plain(brandKit?.sourceLabel)
  return {
    scene,
    stage,
    tpl,
    /** Filled by those who place the texts. */
    placed: { headlineEnd: 0 },
    customOverlay,
    /** Pixels of the tall stage on this one. */
    px: (n: number) => Math.round(n * stage.uiScale),
    headlineWrapFactor: stage.isLandscape ? 1.35 : 1,
    fontFile: getEscapedWindowsFontPath(true, allText.join(' ')),
    isCleanSoundbiteBody: look === 'clean_soundbite',
    isPhase1,
    isFadeDeck: isDeck && shouldOverlayBottomFadeDeckForTemplate(tpl.id, isPhase1),
    suppressTemplateBackdrop: isDeck || hasCustomBackdropOverride(customOverlay),
    showChrome: customOverlay?.showTemplateChrome !== false,
    showHeadlines: customOverlay?.showSceneHeadlines !== false,
    bodyDisplayMode: newsVisualConfig?.bodyDisplayMode ?? 'lower_third',
    hookLayout: newsVisualConfig?.hookLayout ?? getDefaultHookLayoutForTemplate(tpl.id),
    tagText: plain(newsVisualConfig?.breakingTagText).toLocaleUpperCase(CASE_LOCALE),
    dateText: dateBadgeTextOf(brandKit?.dateBadgeText, request.targetLanguage),
    channelText: plain(brandKit?.channelBadge) || 'LUMETRA 24H',
    sourceText,
    showSourceLabel: newsVisualConfig?.showSourceLabel !== false && sourceText !== '',
    primary: `#${firstValidColor(brandKit?.primaryColorHex, tpl.primaryColorHex, tpl.accentBadgeHex)}`,
    highlight: `#${firstValidColor(brandKit?.highlightColorHex, tpl.highlightColorHex)}`,
  }
}

/**
 * Inferred from the returned record, so a field added there reaches the painters without a second
 * declaration.
 */
export type DrawingContext = ReturnType<typeof readDrawingContext>
