import { existingMediaPath } from '../../host/index.ts'
import type { AuditionRequest, AuditionResult, SceneTtsRequest, TtsSceneResult } from '../../shared/index.ts'
import { playableFile } from '../audio/playable-clip.ts'
import { SPEECH_MESSAGES } from '../messages.ts'
import { applyPronunciationDictionaryForTts } from '../text/index.ts'
import type { GpuVoices } from '../voices/gpu-voices.ts'

/* Samples of the GPU voices: the stored one, from memory if it was heard before, or a sentence spoken now. */

const MOST_SAMPLES = 48
const MOST_SAMPLE_CHARS = 32 * 1024 ** 2
/** Larger files go to the page as a path. */
const LARGEST_INLINE_BYTES = 4 * 1024 ** 2

type Speak = (request: SceneTtsRequest, text: string) => Promise<TtsSceneResult>

const playable = (path: string) => playableFile(path, LARGEST_INLINE_BYTES)

export class GpuAuditions {
  readonly omniAuditionRamCache = new Map<string, AuditionResult>()
  readonly #voices: GpuVoices

  constructor(voices: GpuVoices) {
    this.#voices = voices
  }

  /** A sample of a voice; `speak` reads the given text when the request insists on it. */
  async auditionOmniVoiceFast(request: AuditionRequest, speak: Speak): Promise<AuditionResult> {
    const { voiceId, targetLanguage = 'vi-VN', speed = 1 } = request
    const voice = (await this.#voices.findOmniVoiceById(voiceId, targetLanguage))?.voice
    const usedVoice = voice?.name ?? voiceId
    const text = (request.sampleText ?? '').replace(/\s+/g, ' ').trim()
    if (request.forceLive && text) {
      const scene = {
        sceneId: `audition-${Date.now()}`,
        text,
        voiceId: voice?.id ?? voiceId,
        speed,
        targetLanguage,
      }
      const spoken = await speak(scene, applyPronunciationDictionaryForTts(text, targetLanguage))
      if (!spoken.ok || !spoken.wavPath)
        return { ok: false, errorMessage: spoken.errorMessage ?? SPEECH_MESSAGES.sceneFailed }
      const { cached, wavPath } = spoken
      return { ...(await playable(wavPath)), cached, usedVoice, sampleText: text, source: 'live' }
    }

    const key = voice?.id ?? voiceId
    const known = this.omniAuditionRamCache.get(key)
    if (known) return { ...known, cached: true, source: 'ram' }
    const sample = existingMediaPath(voice?.samplePath) ?? existingMediaPath(voice?.audioPath)
    if (!sample) return { ok: false, errorMessage: SPEECH_MESSAGES.noGpuSample(voiceId) }
    const sampleText = voice?.sampleText || voice?.refText || ''
    const answer = { ...(await playable(sample)), cached: true, usedVoice, sampleText, source: 'preview' }
    if (answer.dataUrl) this.#remember(key, answer)
    return answer
  }

  /** Drops what is kept of a voice. */
  forget(voiceId: string): void {
    this.omniAuditionRamCache.delete(voiceId)
  }

  #remember(key: string, answer: AuditionResult): void {
    const cache = this.omniAuditionRamCache
    cache.set(key, answer)
    const size = () => cache.values().reduce((sum, { dataUrl }) => sum + (dataUrl?.length ?? 0), 0)
    while (cache.size > MOST_SAMPLES || size() > MOST_SAMPLE_CHARS) cache.delete(cache.keys().next().value!)
  }
}
