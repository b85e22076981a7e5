import {
  type InstalledEngines,
  inferLanguageFromEdgeVoiceId,
  isEdgeVoiceId,
  normalizeTtsEngine,
  type SceneTtsRequest,
  type TtsEngineId,
  toShortLangCode,
  voiceInUse,
} from '../../shared/index.ts'
import type { Engines } from '../engines.ts'
import { edgeFailureMessage, SPEECH_MESSAGES } from '../messages.ts'

/** The one code that stands for Vietnamese; every other one asks for a foreign voice. */
export const VIETNAMESE = 'vi-VN'

export type VoiceSetting = Pick<SceneTtsRequest, 'voiceId' | 'ttsEngine' | 'targetLanguage'>

/** Language of a narration: the stated one, else that of its voice, else Vietnamese. */
export function speechLanguage({ voiceId, targetLanguage }: VoiceSetting): string {
  const named = targetLanguage || inferLanguageFromEdgeVoiceId(isEdgeVoiceId(voiceId) ? voiceId : '')
  return !named || named.trim().toLowerCase() === 'vi' ? VIETNAMESE : named
}

/** The engines that are plugged in beside that of the CPU voices. */
export const installedWith = ({ edge, gpu }: Engines): InstalledEngines => ({
  edge: edge !== undefined,
  omnivoice: gpu !== undefined,
})

/** The engine that speaks a voice setting here. */
export const chooseSpeechEngine = (setting: VoiceSetting, engines: Engines): TtsEngineId =>
  speakerOf(setting, engines).ttsEngine

/** Who speaks a voice setting here; `isOther` when its own engine isn't installed. */
export function speakerOf(setting: VoiceSetting, engines: Engines) {
  const ttsEngine = normalizeTtsEngine(setting.ttsEngine)
  const targetLanguage = speechLanguage(setting)
  const voice = voiceInUse({ ttsEngine, voiceId: setting.voiceId, targetLanguage }, installedWith(engines))
  const asked = isEdgeVoiceId(setting.voiceId) && ttsEngine !== 'omnivoice' ? 'edge' : ttsEngine
  return { ...voice, isOther: asked !== 'vieneu' && voice.ttsEngine === 'vieneu' }
}

/** Tells the user what to choose when the engine of a narration is not part of this version. */
export function missingEngineMessage(engine: TtsEngineId, language: string): string {
  if (engine === 'edge') return edgeFailureMessage('missing', language)
  return toShortLangCode(language) === 'vi' ? SPEECH_MESSAGES.noGpuEngine : SPEECH_MESSAGES.noForeignGpuEngine
}
