import {
  type InputSourceMode,
  isVideoPath,
  type MediaAsset,
  type Scene,
  stripHighlightMarkers,
} from '../../shared/index.ts'

export type SceneMediumKind = 'none' | 'video' | 'picture'

/** What a scene shows. */
export function resolveMediumKind({ mediaPath }: Pick<Scene, 'mediaPath'>): SceneMediumKind {
  if (!mediaPath?.trim()) return 'none'
  return isVideoPath(mediaPath) ? 'video' : 'picture'
}

/** What a scene is called: its headline, else what is said or shown in it; empty when it has nothing. */
export function nameScene(scene: Scene, asset: MediaAsset | undefined): string {
  return stripHighlightMarkers(scene.displayHeadline) || scene.ttsSpokenText.trim() || (asset?.name ?? '')
}

/** Whether a clip is heard with its own sound in place of a narration. */
export const speaksForItself = (scene: Pick<Scene, 'isSoundbite'>, mode: InputSourceMode): boolean =>
  mode === 'video' && scene.isSoundbite
