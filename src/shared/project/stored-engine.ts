import { isEdgeVoiceId, normalizeTtsEngine } from '../catalog/language-lookups.ts'
import type { TtsEngineId } from '../records/index.ts'

/**
 * The engine that a stored record asks for. Only the CPU engine is tied to Vietnamese, so any other
 * language is spoken by the online voices unless the GPU engine was chosen.
 */
export function readStoredEngine(engine: unknown, voiceId: unknown, targetLanguage: string): TtsEngineId {
  const stored = normalizeTtsEngine(engine || (isEdgeVoiceId(voiceId) ? 'edge' : 'vieneu'))
  return stored !== 'omnivoice' && targetLanguage !== 'vi-VN' ? 'edge' : stored
}
