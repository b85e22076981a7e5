import { isEdgeVoiceId, normalizeTtsEngine } from '../catalog/language-lookups.ts'
import type { TtsEngineId } from '../records/index.ts'

/** The engine that a stored record asks for; who speaks in its place where that isn't installed, `voiceInUse` tells. */
export const readStoredEngine = (engine: unknown, voiceId?: unknown): TtsEngineId =>
  normalizeTtsEngine(engine || (isEdgeVoiceId(voiceId) ? 'edge' : 'vieneu'))
