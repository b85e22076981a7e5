import {
  inferLanguageFromEdgeVoiceId,
  isEdgeVoiceId,
  type SceneTtsRequest,
  type TtsEngineId,
  toShortLangCode,
} from '../../shared/index.ts'
import { edgeFailureMessage, SPEECH_MESSAGES } from '../messages.ts'

/** The one code that stands for Vietnamese; every other one asks for a foreign voice. */
export const VIETNAMESE = 'vi-VN'

type VoiceSetting = Pick<SceneTtsRequest, 'voiceId' | 'ttsEngine' | 'targetLanguage'>

/** Language of a narration: the stated one, else that of its voice, else Vietnamese. */
export function speechLanguage({ voiceId, targetLanguage }: VoiceSetting): string {
  const named = targetLanguage || inferLanguageFromEdgeVoiceId(isEdgeVoiceId(voiceId) ? voiceId : '')
  return !named || named.trim().toLowerCase() === 'vi' ? VIETNAMESE : named
}

/** The engine that speaks a voice setting, whatever engines are installed. */
export function chooseSpeechEngine(setting: VoiceSetting): TtsEngineId {
  if (setting.ttsEngine === 'omnivoice') return 'omnivoice'
  const foreign = speechLanguage(setting) !== VIETNAMESE
  return setting.ttsEngine === 'edge' || isEdgeVoiceId(setting.voiceId) || foreign ? 'edge' : 'vieneu'
}

/** Tells the user what to choose when the engine of a narration is not part of this version. */
export function missingEngineMessage(engine: TtsEngineId, language: string): string {
  if (engine === 'edge') return edgeFailureMessage('missing', language)
  return toShortLangCode(language) === 'vi' ? SPEECH_MESSAGES.noGpuEngine : SPEECH_MESSAGES.noForeignGpuEngine
}
