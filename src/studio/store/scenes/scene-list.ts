import { resolveScenePhaseAt, type Scene } from '../../../shared/index.ts'
import { changeEach, patched } from '../records.ts'

export { numberScenes } from '../../../shared/index.ts'

/** The scenes numbered, each with the phase that the template gives to its place. */
export function arrangeScenes(scenes: readonly Scene[], templateId: string): Scene[] {
  return changeEach(scenes, (scene, index) =>
    patched(scene, { index, phase: resolveScenePhaseAt(templateId, index) }),
  )
}

/** The scenes without their voiced audio, because they would sound different now. */
export function dropVoicedAudio(scenes: readonly Scene[]): Scene[] {
  return changeEach(scenes, (scene) =>
    patched(scene, { audioWavPath: undefined, measuredAudioSec: undefined }),
  )
}
