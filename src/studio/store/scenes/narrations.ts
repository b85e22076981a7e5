import { giveRoomToNewNarrations, pick, type Scene } from '../../../shared/index.ts'
import type { Change } from '../action-row.ts'
import type { ScenePatch } from '../actions.ts'
import { soundsAlike } from '../jobs/voice-settings.ts'
import type { StudioState } from '../state.ts'
import { updateScenes } from './scene-edits.ts'

/**
 * Gives the scenes of a project the narrations that were made of it as it was sent, except those whose text or voice is
 * another one here. A cut that is long enough stays.
 */
export function takeNarrations(state: StudioState, sent: StudioState, voiced: readonly Scene[]): Change {
  if (!soundsAlike(sent, state)) return null
  const patches = voiced.flatMap((scene): ScenePatch[] => {
    const text = sent.scenes.find(({ id }) => id === scene.id)?.ttsSpokenText
    const live = state.scenes.find(({ id }) => id === scene.id)
    if (!live || live.ttsSpokenText !== text || !scene.audioWavPath) return []
    const narration = pick(scene, ['audioWavPath', 'measuredAudioSec', 'estimatedDurationSec'])
    const [spoken] = giveRoomToNewNarrations([live], [{ ...live, ...narration }]) as [Scene]
    const stretch = pick(spoken, ['outSec', 'userTrimmed', 'sliceInSec', 'sliceOutSec'])
    return [{ id: scene.id, patch: { ...narration, ...stretch } }]
  })
  return patches.length > 0 ? updateScenes(state, patches) : null
}
