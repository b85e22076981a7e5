import { getTemplateById } from '../catalog/template-lookups.ts'
import type { Scene } from '../records/index.ts'

/**
 * How a scene is drawn: with the chrome of the opening, with that of the body, or as a clip with
 * its own sound and no chrome over it.
 */
export type SceneLook = 'hook' | 'body' | 'clean_soundbite'

/** Answers how a scene is drawn; painters, preview and compiler all ask here. */
export function resolveSceneLook(scene: Pick<Scene, 'phase' | 'isSoundbite'>, templateId: string): SceneLook {
  if (scene.isSoundbite && scene.phase === 'body') return 'clean_soundbite'
  return scene.phase === 'hook' || getTemplateById(templateId).phases === 1 ? 'hook' : 'body'
}
