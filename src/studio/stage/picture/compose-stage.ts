import {
  type AspectRatioId,
  buildBottomToTopCssMaskGradient,
  clamp,
  type HookLayout,
  isBottomFadeDeckBackground,
  layOutMedia,
  type MediaLayout,
  type MediaWindow,
  type Medium,
  type OverlayBackgroundConfig,
  resolveGroundColor,
  resolveSceneMediaParams,
  resolveStageLayoutMetrics,
  type Scene,
  type StageMediaContainerParams,
  type StageRect,
} from '../../../shared/index.ts'

export interface StageInput {
  scene: Pick<Scene, 'phase' | 'isSoundbite' | 'motionStyle'>
  aspectRatio: AspectRatioId
  /** The id of a catalogue row. */
  templateId: string
  /** Neighbouring scenes move differently. */
  sceneIndex?: number
  hookLayout: HookLayout
  background: OverlayBackgroundConfig
  /** Null for a scene without media. */
  primary: Medium | null
  secondary: Medium | null
}

/** The scene's own picture, blurred. */
export interface Blur {
  /** Stage pixels. */
  sigma: number
  /** What every colour loses, as a share of the full scale. */
  darkening: number
}

/** The project's backdrop over the whole stage. */
export interface BackdropFill {
  source: 'custom_media' | 'solid_color' | 'preset_deck'
  /** Fades the backdrop out from the bottom to the top. */
  mask?: string
}

/** What lies behind the windows: the blurred picture, over it the fill, over it black. */
export interface StageBackdrop {
  blur?: Blur
  fill?: BackdropFill
  /** Opacity of the black, 0 to 0.85. */
  dim: number
}

/** Everything under the overlay picture, from the bottom up. */
export interface StageComposition {
  groundColor: string
  backdrop: StageBackdrop | null
  /** Where the picture's blurred copy lies behind its window. */
  copy: { area: StageRect; blur: Blur } | null
  windows: MediaWindow[]
  /** Dark pixels between the two windows of a pair. */
  gap: number
  isSplit: boolean
  /** A clip that speaks for itself stands still. */
  isStill: boolean
  /** The user's own backdrop, when it fades out over the picture. */
  fadeDeck: { mask: string; dim: number } | null
}

/** The render blurs a quarter of the size by 12, and darkens in the range of video, which is a little smaller. */
const blurOf = (darkening: number): Blur => ({ sigma: 48, darkening: darkening * 1.164 })
const USUAL_BLUR = blurOf(0.08)

const dimOf = ({ dimPercent }: OverlayBackgroundConfig): number => clamp((dimPercent || 0) / 100, 0, 0.85)

/** The fill that the settings name; none when the user's own file is not chosen yet. */
function fillOf({ mode, customMediaPath }: OverlayBackgroundConfig): BackdropFill | undefined {
  if (mode === 'solid_color' || mode === 'preset_deck') return { source: mode }
  return mode === 'custom_media' && customMediaPath.trim() ? { source: mode } : undefined
}

function composeBackdrop(
  params: StageMediaContainerParams,
  background: OverlayBackgroundConfig,
): StageBackdrop | null {
  const fill = fillOf(background)
  const dim = background.mode === 'preset_deck' ? 0 : dimOf(background)
  if (params.useSoundbiteCopyrightFrame) {
    if (!fill) return { blur: USUAL_BLUR, dim: 0 }
    if (!isBottomFadeDeckBackground({ background })) return { fill, dim }
    return {
      blur: USUAL_BLUR,
      fill: { ...fill, mask: buildBottomToTopCssMaskGradient(background) },
      dim,
    }
  }
  if (params.useCustomBg) {
    if (fill) return { fill, dim }
    // The render blurs a picture of a quarter of the size.
    const sigma = 4 * clamp(Math.round(background.blurSigma || 22), 2, 48)
    return { blur: { sigma, darkening: 0 }, dim }
  }
  return null
}

/** How the stage shows a scene, so that it looks as it will in the MP4. */
export function composeStage(input: StageInput): StageComposition {
  const { scene, aspectRatio, templateId, sceneIndex = 0, hookLayout, background, primary, secondary } = input
  const customOverlay = { background }
  const params = resolveSceneMediaParams(scene, { aspectRatio, templateId, hookLayout, customOverlay })
  const stage = resolveStageLayoutMetrics(aspectRatio)
  const {
    windows,
    copy,
    gap = 0,
  }: MediaLayout = primary
    ? layOutMedia(
        {
          stage,
          primary,
          secondary: secondary ?? primary,
          motionStyle: scene.motionStyle,
          sceneIndex,
          hasBackdrop: params.useCustomBg,
        },
        params,
      )
    : { windows: [] }
  const fadesOver = params.isFadeDeck && !params.isCleanSoundbiteBody && background.mode === 'custom_media'
  return {
    groundColor: resolveGroundColor(templateId),
    backdrop: composeBackdrop(params, background),
    copy: copy ? { area: copy, blur: blurOf(copy.darkening) } : null,
    windows,
    gap,
    isSplit: windows.length > 1,
    isStill: params.useSoundbiteCopyrightFrame,
    fadeDeck: fadesOver
      ? { mask: buildBottomToTopCssMaskGradient(background), dim: dimOf(background) }
      : null,
  }
}
