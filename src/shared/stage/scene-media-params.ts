import { hasCustomBackdropOverride, isBottomFadeDeckBackground } from '../backdrop/custom-overlay.ts'
import type { AspectRatioId, HookLayout, PartialOverlayConfig, Scene } from '../records/index.ts'
import { resolveStageDimensions } from './dimensions.ts'
import type { StageMediaContainerParams } from './media-box.ts'
import { resolveSceneLook } from './scene-look.ts'
import { isDualStackTemplate, shouldOverlayBottomFadeDeckForTemplate } from './template-rules.ts'

/** What the place of a scene's media depends on besides the scene. */
export interface SceneMediaSurroundings {
  aspectRatio: AspectRatioId
  templateId: string
  hookLayout: HookLayout
  customOverlay: PartialOverlayConfig | null | undefined
}

/** Works out from a scene and its project what `resolveStageMediaContainerCssStyle` must know. */
export function resolveSceneMediaParams(
  scene: Pick<Scene, 'phase' | 'isSoundbite' | 'motionStyle'>,
  { aspectRatio, templateId, hookLayout, customOverlay }: SceneMediaSurroundings,
): StageMediaContainerParams {
  const look = resolveSceneLook(scene, templateId)
  const isCleanSoundbiteBody = look === 'clean_soundbite'
  const isPhase1 = look === 'hook'
  const isDualStack = isDualStackTemplate(templateId)
  const { isLandscape } = resolveStageDimensions(aspectRatio)
  const isLayoutOf = (id: string) => templateId === id && !isCleanSoundbiteBody

  const wantsFadeDeck = isBottomFadeDeckBackground(customOverlay)
  const isFadeDeck = wantsFadeDeck && shouldOverlayBottomFadeDeckForTemplate(templateId, isPhase1)
  const useCustomBg = hasCustomBackdropOverride(customOverlay) || (wantsFadeDeck && !isFadeDeck)
  const opensWithFade =
    templateId === 'news_vireo28' ||
    (hookLayout === 'full_bleed_fade' && (templateId === 'news_60giay' || templateId === 'news_dantri'))

  const splitsByMotion = (style: Scene['motionStyle']) => scene.motionStyle === style && !isDualStack
  const isForceHorizontalSplit =
    isLayoutOf('sales_split_shin') || splitsByMotion('split_horizontal_async') || (isDualStack && isLandscape)
  const isForceVerticalSplit =
    (isDualStack && !isLandscape) || (splitsByMotion('split_vertical_collage') && !isForceHorizontalSplit)

  return {
    aspectRatio,
    templateId,
    useSoundbiteCopyrightFrame:
      isCleanSoundbiteBody &&
      !isDualStack &&
      !splitsByMotion('split_horizontal_async') &&
      !splitsByMotion('split_vertical_collage'),
    isHeadlineTopLayout: isLayoutOf('news_headline_top'),
    isBroadcastTvFrame: isLayoutOf('news_vtv_broadcast'),
    isEditorialCardLayout: isLayoutOf('news_editorial_card'),
    isDualStackLayout: isDualStack,
    isCleanSoundbiteBody,
    isPhase1,
    isFadeDeck,
    isFullBleedFadeHook: isPhase1 && opensWithFade && !useCustomBg && !isFadeDeck,
    useCustomBg,
    isForceVerticalSplit,
    isForceHorizontalSplit,
  }
}
