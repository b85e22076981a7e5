import { getTemplateById, resolveSubtitleTopPercent } from '../../../shared/index.ts'
import {
  findHeadlineEnd,
  type OverlayScene,
  renderSceneOverlayToCanvas,
  type SceneOverlayRenderResult,
} from '../../overlay/index.ts'
import type { StudioState } from '../../store/index.ts'

/** What decides where the texts of a scene stand. */
export type TextLook = Pick<
  StudioState,
  | 'selectedTemplateId'
  | 'aspectRatio'
  | 'brandKit'
  | 'newsVisualConfig'
  | 'customOverlay'
  | 'subtitleConfig'
  | 'targetLanguage'
>

/** Nothing is seen of it. To make one takes longer than to measure all texts of a film. */
let scratch: HTMLCanvasElement | undefined

/** Where the texts of a scene stand, and how high the middle of its subtitle line, in percent of the stage. */
export function placeSceneTexts(
  look: TextLook,
  scene: OverlayScene,
): SceneOverlayRenderResult & { subtitlePercent: number } {
  const { selectedTemplateId, aspectRatio, brandKit, newsVisualConfig, customOverlay, subtitleConfig } = look
  scratch ??= document.createElement('canvas')
  const painted = renderSceneOverlayToCanvas(scratch, {
    templateId: selectedTemplateId,
    ...{ aspectRatio, scene, brandKit, newsVisualConfig, customOverlay },
    targetLanguage: look.targetLanguage,
  })
  const subtitlePercent = resolveSubtitleTopPercent(
    subtitleConfig,
    newsVisualConfig,
    scene.phase,
    getTemplateById(selectedTemplateId).id,
    aspectRatio,
    findHeadlineEnd(painted),
  )
  return { ...painted, subtitlePercent }
}
