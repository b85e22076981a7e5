import { rmSync } from 'node:fs'
import { rm } from 'node:fs/promises'
import { join } from 'node:path'
import { randomText } from '../../host/index.ts'
import {
  type AuditionRequest,
  type AuditionResult,
  clamp,
  errorText,
  formatEdgeRatePercent,
  getDefaultEdgeVoiceForLanguage,
  isEdgeVoiceId,
  type SceneTtsRequest,
  type TtsSceneResult,
} from '../../shared/index.ts'
import {
  ensureTtsCacheDir,
  isFinishedAudio,
  publishAudio,
  removeAbandonedFiles,
  speechFileName,
  temporaryName,
} from '../audio/speech-files.ts'
import { convertMp3ToBroadcastWav, measureWavPcmDuration } from '../audio/wav.ts'
import type { ProgressSentences, SpeechEngine } from '../engines.ts'
import { reportSpeechFailure } from '../messages.ts'
import type { EdgeAuditions } from './auditions.ts'
import { EdgeFailure } from './edge-failure.ts'
import { byFirstRoad, type EdgeSpeaker, type EdgeSpeechRequest, NEUTRAL_RATE } from './edge-speech.ts'

const MOST_AT_ONCE = 8
/** A file that is hardly longer than its closing pause holds no speech. */
const SHORTEST_SPEECH_SEC = 0.1

interface EdgeEngineSetup {
  /** All roads to the service; each is taken when those before it have failed. */
  speakers: readonly EdgeSpeaker[]
  /** Seconds of silence after a text. */
  pauseAfter(text: string): number
  /** The gender of a voice, or an empty text. */
  genderOf(voice: string): string
  auditions: EdgeAuditions
}

interface Narration extends EdgeSpeechRequest {
  speed: number
  tailPadSec: number
}

type Spoken = Pick<TtsSceneResult, 'wavPath' | 'durationSec' | 'usedVoice' | 'incomplete'>

/** Length of a narration, or nothing when the file holds no speech. */
function speechLength(path: string, tailPadSec: number): number | undefined {
  const seconds = isFinishedAudio(path) ? measureWavPcmDuration(path) : undefined
  return seconds !== undefined && seconds >= tailPadSec + SHORTEST_SPEECH_SEC ? seconds : undefined
}

/** The online voices; what they have spoken once comes from disk. */
export class EdgeSpeechEngine implements SpeechEngine {
  readonly maxChars = 520
  readonly progress: ProgressSentences = {
    speaking: ({ number, total }) =>
      total === 1 ? 'Đang đọc bằng giọng Edge (1/1)…' : `Giọng Edge đang đọc cảnh ${number}/${total}…`,
    spoken: (completed, total) => `Giọng Edge đã đọc ${completed}/${total} cảnh`,
  }
  readonly #setup: EdgeEngineSetup
  readonly #running = new Set<Promise<unknown>>()
  #tidied: Promise<unknown> | undefined

  constructor(setup: EdgeEngineSetup) {
    this.#setup = setup
  }

  audition(request: AuditionRequest): Promise<AuditionResult> {
    return this.#setup.auditions.auditionEdgeVoiceFast(request)
  }

  batchWidth(sceneCount: number): number {
    return Math.min(MOST_AT_ONCE, sceneCount)
  }

  /** Speaks one text with the request's voice, or with that of its language. */
  speak(request: SceneTtsRequest, preparedText = request.text): Promise<TtsSceneResult> {
    const spoken = this.synthesizeEdgeSpeech(request, preparedText)
    this.#running.add(spoken)
    return spoken.finally(() => this.#running.delete(spoken))
  }

  /** Settles when every scene in flight has its answer. */
  async settled(): Promise<void> {
    await Promise.allSettled(this.#running)
  }

  async synthesizeEdgeSpeech(request: SceneTtsRequest, text: string): Promise<TtsSceneResult> {
    const { sceneId, targetLanguage } = request
    const voice = isEdgeVoiceId(request.voiceId)
      ? request.voiceId.trim()
      : getDefaultEdgeVoiceForLanguage(targetLanguage)
    const asked = Number(request.speed)
    const speed = clamp(Number.isFinite(asked) && asked > 0 ? asked : 1, 0.65, 1.6)
    const rate = formatEdgeRatePercent(speed)
    const tailPadSec = this.#setup.pauseAfter(text)
    const folder = ensureTtsCacheDir()
    const target = join(folder, speechFileName({ engine: 'edge', text, voice, rate, tailPadSec }))
    const durationSec = speechLength(target, tailPadSec)
    if (durationSec) return { ok: true, sceneId, wavPath: target, durationSec, cached: true }
    try {
      rmSync(target, { force: true })
      this.#tidied ??= removeAbandonedFiles(folder).catch(reportSpeechFailure)
      const gender = this.#setup.genderOf(voice)
      const narration = { text, voice, rate, gender, speed, tailPadSec }
      const spoken = await byFirstRoad(this.#setup.speakers, (speaker) =>
        this.#speakBy(speaker, narration, target),
      )
      return { ok: true, sceneId, ...spoken, cached: false }
    } catch (error) {
      return { ok: false, sceneId, errorMessage: reportSpeechFailure(error, targetLanguage) }
    }
  }

  async #speakBy(speaker: EdgeSpeaker, narration: Narration, target: string): Promise<Spoken> {
    const { speed, tailPadSec, ...request } = narration
    const mp3 = temporaryName(`${target}.mp3`)
    const wav = temporaryName(target)
    try {
      const { usedVoice, usedRate, incomplete } = await speaker(request, mp3)
      await convertMp3ToBroadcastWav(mp3, wav, usedRate === NEUTRAL_RATE ? speed : 1, tailPadSec).catch(
        (error) => {
          const isBroken = /Invalid data/.test(errorText(error))
          throw isBroken ? new EdgeFailure('silent', 'the answer is no sound') : error
        },
      )
      const durationSec = speechLength(wav, tailPadSec)
      if (!durationSec) throw new EdgeFailure('silent', 'the answer holds no speech')
      const isOther = usedVoice !== request.voice
      // Only what was asked for is found again; anything else is spoken anew the next time.
      const wavPath =
        isOther || incomplete ? target.replace(/\.wav$/, `_${Date.now()}_${randomText(3)}.wav`) : target
      await publishAudio(wav, wavPath)
      return { wavPath, durationSec, ...(isOther && { usedVoice }), ...(incomplete && { incomplete }) }
    } finally {
      await Promise.all([mp3, wav].map((file) => rm(file, { force: true })))
    }
  }
}
