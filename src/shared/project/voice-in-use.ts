import { VOICE_ROLES } from '../catalog/cpu-voices.ts'
import {
  getDefaultEdgeVoiceForLanguage,
  inferLanguageFromEdgeVoiceId,
  isEdgeVoiceId,
  normalizeTtsEngine,
} from '../catalog/language-lookups.ts'
import type { Project, TtsEngineId } from '../records/index.ts'
import { withoutStudioChoices } from './studio-choices.ts'

/** Which engines are installed beside that of the CPU voices. */
export interface InstalledEngines {
  edge: boolean
  omnivoice: boolean
}

type ChosenVoice = Pick<Project, 'ttsEngine' | 'voiceId' | 'targetLanguage'>

/** Ids that only the GPU engine knows. */
const GPU_VOICE = /^omni_/

/** Whether an online voice speaks a language; some speak them all. */
const fitsLanguage = (voiceId: string, language: string): boolean =>
  isEdgeVoiceId(voiceId) &&
  (voiceId.includes('Multilingual') || inferLanguageFromEdgeVoiceId(voiceId) === language)

/**
 * The engine that speaks a language on this computer. The online voices are better at every language but Vietnamese;
 * without them the simple machine voice reads it. An engine that isn't there is never chosen.
 */
export function engineInUse(
  { ttsEngine, voiceId, targetLanguage }: ChosenVoice,
  installed: InstalledEngines,
): TtsEngineId {
  const wanted = normalizeTtsEngine(ttsEngine)
  if (wanted === 'omnivoice' && installed.omnivoice) return wanted
  const isForeign = targetLanguage !== 'vi-VN'
  const isOnline = wanted === 'edge' || isForeign || isEdgeVoiceId(voiceId)
  return isOnline && installed.edge ? 'edge' : 'vieneu'
}

/** Who speaks a project on this computer: its own voice where that engine is there, else the one that comes nearest. */
export function voiceInUse(
  voice: ChosenVoice,
  installed: InstalledEngines,
): Pick<ChosenVoice, 'ttsEngine' | 'voiceId'> {
  const { voiceId, targetLanguage } = voice
  const ttsEngine = engineInUse(voice, installed)
  if (ttsEngine === 'omnivoice') return { ttsEngine, voiceId }
  if (ttsEngine === 'edge') {
    const isOwn = fitsLanguage(voiceId, targetLanguage)
    return { ttsEngine, voiceId: isOwn ? voiceId : getDefaultEdgeVoiceForLanguage(targetLanguage) }
  }
  const isOther = isEdgeVoiceId(voiceId) || GPU_VOICE.test(voiceId)
  return { ttsEngine, voiceId: isOther ? VOICE_ROLES.default : voiceId }
}

/** A project with the voice that the user chose for it, also where another one speaks in its place. */
export const withOwnVoice = <P extends Partial<Project>>(project: P): P => ({
  ...project,
  ...withoutStudioChoices(project, ['ttsEngine', 'voiceId']),
})
