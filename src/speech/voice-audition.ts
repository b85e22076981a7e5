import { existingMediaPath, resolveBundledVoicePreview } from '../host/index.ts'
import {
  type AuditionRequest,
  type AuditionResult,
  getLanguageSpec,
  isEdgeVoiceId,
  type SceneTtsRequest,
  type TtsEngineId,
  type TtsSceneResult,
  type VieNeuPresetVoice,
  VOICE_ROLES,
} from '../shared/index.ts'
import { playableFile, readPlayableClip } from './audio/playable-clip.ts'
import type { Engines } from './engines.ts'
import { SPEECH_MESSAGES } from './messages.ts'
import { missingEngineMessage, VIETNAMESE } from './scenes/engine-choice.ts'
import { CPU_SAMPLE_TEXT } from './voices/voice-catalog.ts'
import { referenceRecording } from './voices/voice-store.ts'

/*
 * A voice is heard before it is chosen. Edge and GPU voices have samples of their own engines; a CPU voice is heard
 * from the cheapest source that there is, and speaks a sentence only when it has no recording.
 */

/** Larger recordings go to the page as a path. */
const LARGEST_INLINE_BYTES = 3_670_016
const MOST_PREVIEWS = 32

interface AuditionSetup {
  /** The engines that bring samples of their own. */
  engines: Pick<Engines, 'edge' | 'gpu'>
  /** Whether the online voices are installed; without them the CPU voices read every language. */
  hasOnlineVoices(): boolean
  /** The way of every narration, so that a sample sounds as the film will. */
  speak(request: SceneTtsRequest): Promise<TtsSceneResult>
  listCpuVoices(): readonly VieNeuPresetVoice[]
}

function engineOf(
  { ttsEngine, voiceId, targetLanguage }: AuditionRequest,
  hasOnlineVoices: () => boolean,
): TtsEngineId {
  if (ttsEngine === 'omnivoice') return 'omnivoice'
  const isForeign = Boolean(targetLanguage) && targetLanguage !== VIETNAMESE
  const isOnline = ttsEngine === 'edge' || isEdgeVoiceId(voiceId) || (isForeign && hasOnlineVoices())
  return isOnline ? 'edge' : 'vieneu'
}

const wavResult = (path: string) => playableFile(path, LARGEST_INLINE_BYTES)

export function createVoiceAudition({ engines, hasOnlineVoices, speak, listCpuVoices }: AuditionSetup) {
  const vieneuAuditionRamCache = new Map<string, AuditionResult>()

  async function shippedPreview(voiceId: string): Promise<AuditionResult | undefined> {
    const key = `vieneu:${voiceId}`
    const known = vieneuAuditionRamCache.get(key)
    if (known) return { ...known, source: 'ram' }
    const preview = resolveBundledVoicePreview('vieneu', voiceId)
    const dataUrl = preview && (await readPlayableClip(preview.filePath))
    if (!dataUrl) return undefined
    const { filePath: audioPath, text: sampleText, voiceId: usedVoice } = preview
    const result = { ok: true, audioPath, dataUrl, cached: true, usedVoice, sampleText, source: 'preview' }
    const [oldest] = vieneuAuditionRamCache.keys()
    if (vieneuAuditionRamCache.size >= MOST_PREVIEWS) vieneuAuditionRamCache.delete(oldest!)
    vieneuAuditionRamCache.set(key, result)
    return result
  }

  function builtInRecording(voiceId: string): string | undefined {
    const voices = listCpuVoices()
    const fold = (id: string) => id.normalize('NFC').toLowerCase()
    const voice = voices.find(({ id }) => fold(id) === fold(voiceId)) ?? voices[0]
    return existingMediaPath(voice?.wavPath)
  }

  async function auditionCpuVoice(request: AuditionRequest): Promise<AuditionResult> {
    const voiceId = request.voiceId ?? ''
    const language = request.targetLanguage || VIETNAMESE
    // All recordings are Vietnamese.
    const isForeign = language !== VIETNAMESE
    const recording = referenceRecording({ voiceId, customRefWavPath: request.customRefWavPath })
    if (!isForeign && !(request.forceLive && request.sampleText?.trim())) {
      const stored = { cached: true, usedVoice: voiceId }
      if (recording) return { ...(await wavResult(recording)), ...stored, source: 'reference' }
      const preview = await shippedPreview(voiceId.trim() || VOICE_ROLES.default)
      if (preview) return preview
      const builtIn = builtInRecording(voiceId)
      if (builtIn) return { ...(await wavResult(builtIn)), ...stored, source: 'built-in' }
    }
    const spoken = await speak({
      sceneId: `audition-${voiceId}`,
      text:
        request.sampleText || (isForeign ? getLanguageSpec(language).sampleAuditionText : CPU_SAMPLE_TEXT),
      voiceId,
      ttsEngine: 'vieneu',
      targetLanguage: language,
      speed: request.speed || 1,
      customRefWavPath: recording,
    })
    if (!spoken.ok || !spoken.wavPath)
      return { ok: false, errorMessage: spoken.errorMessage || SPEECH_MESSAGES.noCpuSample }
    return { ...(await wavResult(spoken.wavPath)), cached: spoken.cached, usedVoice: voiceId }
  }

  /** A sample of any voice, as fast as it can be had. */
  return async function auditionVoiceInstant(request: AuditionRequest): Promise<AuditionResult> {
    const engine = engineOf(request, hasOnlineVoices)
    if (engine === 'vieneu') return auditionCpuVoice(request)
    const plugged = engine === 'edge' ? engines.edge : engines.gpu
    const language = request.targetLanguage || VIETNAMESE
    return plugged?.audition?.(request) ?? { ok: false, errorMessage: missingEngineMessage(engine, language) }
  }
}
