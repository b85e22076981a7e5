import { hasAnyVisualBackgroundSource } from '../backdrop/custom-overlay.ts'
import { getBackgroundPresetById } from '../catalog/backdrop-presets.ts'
import { isVideoPath } from '../media-address.ts'
import type { OverlayBackgroundConfig, Project } from '../records/index.ts'
import { patched } from '../values.ts'
import { letStudioChoose } from './studio-choices.ts'

/** What a changed backdrop changes; a preset deck also brings its two colours, unless told not to. */
export function changeBackdrop(
  { customOverlay, brandKit }: Pick<Project, 'customOverlay' | 'brandKit'>,
  patch: Partial<OverlayBackgroundConfig>,
): Partial<Pick<Project, 'customOverlay' | 'brandKit'>> {
  const laid = patched(customOverlay.background, patch)
  const background =
    laid.customMediaPath && !laid.customMediaKind
      ? patched(laid, { customMediaKind: isVideoPath(laid.customMediaPath) ? 'video' : 'image' })
      : laid
  const choosesDeck =
    patch.presetId !== undefined || patch.mode === 'preset_deck' || patch.syncBrandAccent === true
  const bringsColors =
    background.mode === 'preset_deck' && choosesDeck && background.syncBrandAccent !== false
  const deck = getBackgroundPresetById(background.presetId)
  return {
    customOverlay: patched(customOverlay, { background }),
    ...(bringsColors && {
      brandKit: patched(brandKit, {
        primaryColorHex: deck.suggestedPrimaryHex,
        highlightColorHex: deck.suggestedHighlightHex,
      }),
    }),
  }
}

/** Whether an article's scenes have no picture at all. */
export const showsNothing = ({
  inputSourceMode,
  scenes,
}: Pick<Project, 'inputSourceMode' | 'scenes'>): boolean =>
  inputSourceMode === 'article' && !scenes.some((scene) => scene.mediaPath)

/** What changes when a project that shows nothing, or clips in their own shape, gets a backdrop of the studio's. */
export function ensureBackdrop(project: Project): Partial<Project> {
  const playsClips =
    project.smartEditorialAuto &&
    project.inputSourceMode === 'video' &&
    project.videoNarrationMode === 'hook_then_original' &&
    project.scenes.some((scene) => scene.isSoundbite)
  return letStudioChoose(
    project,
    ['customOverlay.background', 'brandKit.primaryColorHex', 'brandKit.highlightColorHex'],
    (hers) => {
      const isNeeded = showsNothing(project) || playsClips
      if (!isNeeded || hasAnyVisualBackgroundSource(hers.customOverlay)) return {}
      return changeBackdrop(hers, {
        mode: 'preset_deck',
        presetId: hers.customOverlay.background.presetId || 'bg_01_breaking_crimson_globe',
        fadeEnabled: true,
        solidBottomPercent: 18,
        fadeReachPercent: 46,
      })
    },
  )
}
