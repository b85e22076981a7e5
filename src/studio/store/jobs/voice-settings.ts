import { dropVoicedAudio } from '../scenes/scene-list.ts'
import type { StudioState, VoiceSettings } from '../state.ts'
import { liveWorkspaceMode } from './workspaces.ts'

/** Speeds closer than this sound the same. */
const AUDIBLE_SPEED_STEP = 0.005

export const isOtherSpeed = (a: number, b: number): boolean => Math.abs(a - b) >= AUDIBLE_SPEED_STEP

/** Whether two settings speak a text alike, so that audio made with one fits the other. */
export function soundsAlike(a: VoiceSettings, b: VoiceSettings): boolean {
  return (
    a.voiceId === b.voiceId &&
    a.ttsEngine === b.ttsEngine &&
    a.targetLanguage === b.targetLanguage &&
    a.customVoiceWavPath === b.customVoiceWavPath &&
    !isOtherSpeed(a.voiceSpeed, b.voiceSpeed)
  )
}

/**
 * The voice is shared by both workspaces. When it changes, the one that waits loses the audio of the
 * former voice too, or its preview would speak with one voice and its MP4 with another.
 */
export function dropWaitingAudioOfOtherVoice(before: StudioState, after: StudioState): StudioState {
  if (soundsAlike(before, after)) return after
  const waiting = liveWorkspaceMode(after) === 'video' ? 'article' : 'video'
  const slice = after.modeWorkspaces[waiting]
  const scenes = dropVoicedAudio(slice.scenes)
  if (scenes === slice.scenes) return after
  return { ...after, modeWorkspaces: { ...after.modeWorkspaces, [waiting]: { ...slice, scenes } } }
}
