import type { VoiceSettings } from '../state.ts'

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
