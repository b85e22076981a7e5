import type { Scene } from '../../../shared/index.ts'
import type { Answered } from '../action-row.ts'
import { changeEach, patched } from '../records.ts'
import type { StudioState } from '../state.ts'

/**
 * Drops the audio of every narration that would be pronounced differently now, also in the waiting
 * workspace and in jobs: they are voiced anew before they are rendered.
 */
export function markScenesAudioStaleByMatcher(
  state: StudioState,
  matches: (narration: string) => boolean,
): Answered<number> {
  const isStale = (scene: Scene): boolean =>
    !scene.isSoundbite && Boolean(scene.audioWavPath) && matches(scene.ttsSpokenText ?? '')
  const refresh = <T extends { scenes: Scene[] }>(holder: T): T => {
    const scenes = changeEach(holder.scenes ?? [], (scene) =>
      isStale(scene) ? patched(scene, { audioWavPath: undefined }) : scene,
    )
    return scenes === holder.scenes || scenes.length === 0 ? holder : { ...holder, scenes }
  }
  return {
    answer: state.scenes.filter(isStale).length,
    change: {
      scenes: refresh(state).scenes,
      modeWorkspaces: {
        article: refresh(state.modeWorkspaces.article),
        video: refresh(state.modeWorkspaces.video),
      },
      queue: changeEach(state.queue, (job) =>
        job.snapshot ? patched(job, { snapshot: refresh(job.snapshot) }) : job,
      ),
    },
  }
}
