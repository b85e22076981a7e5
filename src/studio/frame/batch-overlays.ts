/*
 * Completes the request of a batch job to a whole project, with the studio's values at the time of
 * the request, and has its overlays drawn.
 */
import type { BridgeEvents, SceneOverlayPng } from '../../shared/index.ts'
import { useLumetraStore } from '../store/index.ts'
import { drawProjectOverlays, type OverlayProject } from '../workflows/index.ts'

/** Draws what a batch job has no pictures for; what the request leaves out comes from the studio. */
export function drawRequestedOverlays(
  request: BridgeEvents['onRenderOverlaysRequest'],
  onPicture: () => void,
): Promise<SceneOverlayPng[]> {
  const { selectedTemplateId, aspectRatio, brandKit, customOverlay, newsVisualConfig, targetLanguage } =
    useLumetraStore.getState()
  const asked = request as Partial<OverlayProject>
  // `||` replaces an empty string too, `??` only null and undefined. The scenes have no
  // substitute: they must come with the request.
  const project = {
    templateId: asked.templateId || selectedTemplateId,
    aspectRatio: asked.aspectRatio || aspectRatio,
    scenes: request.scenes,
    brandKit: asked.brandKit ?? brandKit,
    customOverlay: asked.customOverlay ?? customOverlay,
    newsVisualConfig: asked.newsVisualConfig ?? newsVisualConfig,
    targetLanguage: asked.targetLanguage || targetLanguage,
  }
  return drawProjectOverlays(project, { onProgress: () => onPicture() })
}
