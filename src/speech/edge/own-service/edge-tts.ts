import { randomBytes } from 'node:crypto'
import { writeFile } from 'node:fs/promises'
import { setTimeout as wait } from 'node:timers/promises'
import type { EdgeServiceSettings } from '../../../host/index.ts'
import { clamp } from '../../../shared/index.ts'
import { EdgeFailure } from '../edge-failure.ts'
import { MinimalEdgeWebSocket, RefusedError } from './edge-socket.ts'
import { HedgeHealth, planHedge } from './hedge-plan.ts'
import { RequestTokens } from './request-token.ts'
import {
  type EdgeSpeechAudio,
  type EdgeWordBoundary,
  receiveSpeech,
  type StreamLimits,
} from './speech-stream.ts'
import { buildSsml, type SpokenForm } from './ssml.ts'

/*
 * Turns one text into MP3. An attempt is one connection; a run begins one to three attempts and keeps the first
 * that brings sound; failed runs are repeated after growing pauses.
 */

/** What all requests to one service share. */
export class EdgeServiceAccess {
  readonly settings: EdgeServiceSettings
  readonly tokens: RequestTokens
  readonly health = new HedgeHealth()
  readonly #stop = new AbortController()

  constructor(settings: EdgeServiceSettings) {
    this.settings = settings
    this.tokens = new RequestTokens(settings)
  }

  /** Ends every request with this error, also later ones. */
  stop(reason: Error): void {
    this.#stop.abort(reason)
  }

  get stopped(): AbortSignal {
    return this.#stop.signal
  }
}

export interface EdgeTtsOptions {
  voice?: string
  lang?: string
  outputFormat?: string
  saveSubtitles?: boolean
  rate?: string
  pitch?: string
  volume?: string
  /** In milliseconds, as the two below: for a whole attempt, for its first sound, and between two pieces. */
  timeout?: number
  firstAudioTimeout?: number
  idleTimeout?: number
  maxRetries?: number
  /** The number that the first run counts as. */
  hedgeAttempt?: number
  hedgeWidth?: number | 'adaptive'
}

interface AttemptOptions {
  signal: AbortSignal
  onFirstAudio(): void
}

const PAUSE_MS = 280
/** The prosody that changes nothing. */
export const NEUTRAL_PROSODY = 'default'
const ZERO = /^[+-]?0+(?:\.0+)?(?:%|Hz|st)?$/i

function prosody(value: unknown): string {
  const text = String(value || NEUTRAL_PROSODY).trim()
  return text === '' || ZERO.test(text) ? NEUTRAL_PROSODY : text
}

/** Whether no repetition can help: the next connection would meet the same. */
const isHopeless = (error: unknown) =>
  error instanceof EdgeFailure && (error.kind === 'offline' || error.kind === 'refused')

export class EdgeTTSV2 {
  readonly #access: EdgeServiceAccess
  readonly #form: SpokenForm
  readonly #outputFormat: string
  readonly #limits: StreamLimits
  readonly #maxRetries: number
  readonly #hedgeAttempt: number
  readonly #hedgeWidth: number | 'adaptive'

  constructor(access: EdgeServiceAccess, options: EdgeTtsOptions = {}) {
    this.#access = access
    this.#form = {
      voice: options.voice || 'en-US-AvaNeural',
      lang: options.lang || 'en-US',
      rate: prosody(options.rate),
      pitch: prosody(options.pitch),
      volume: prosody(options.volume),
    }
    this.#outputFormat = options.outputFormat || 'audio-24khz-48kbitrate-mono-mp3'
    const { timeout = 25_000, saveSubtitles = false } = options
    this.#limits = {
      timeout,
      firstAudioTimeout: Math.max(5000, Math.min(timeout, Number(options.firstAudioTimeout) || 16_000)),
      idleTimeout: Math.max(4000, Math.min(timeout, Number(options.idleTimeout) || 10_000)),
      saveSubtitles,
    }
    this.#maxRetries = clamp(Math.floor(Number(options.maxRetries) || 4), 1, 6)
    this.#hedgeAttempt = Math.max(1, Math.floor(Number(options.hedgeAttempt) || 1))
    this.#hedgeWidth = options.hedgeWidth ?? 'adaptive'
  }

  /** Speaks a text; rejects when every run has failed. Half an answer counts when the next run brings no whole one. */
  async ttsBuffer(text: string): Promise<EdgeSpeechAudio> {
    let failure: unknown
    let half: EdgeSpeechAudio | undefined
    for (let run = 1; run <= this.#maxRetries; run += 1) {
      if (run > 1) await wait(PAUSE_MS * (run - 1))
      try {
        const speech = await this.runHedgedRequest(text, run)
        if (!speech.incomplete) return speech
        if (half) return speech.buffer.length > half.buffer.length ? speech : half
        half = speech
      } catch (error) {
        if (this.#access.stopped.aborted) throw error
        if (half) return half
        if (isHopeless(error)) throw error
        // A time-out counts only when there was nothing else.
        const isTimeout = error instanceof EdgeFailure && error.kind === 'timeout'
        if (!isTimeout || failure === undefined) failure = error
      }
    }
    if (half) return half
    throw failure
  }

  /** Speaks a text into an MP3 file and yields the times of its words. */
  async writeToFile(text: string, path: string): Promise<{ wordBoundaries: EdgeWordBoundary[] }> {
    const { buffer, wordBoundaries } = await this.ttsBuffer(text)
    await writeFile(path, buffer)
    return { wordBoundaries }
  }

  /** One run: the first attempt that brings sound wins, and the others are dropped. */
  runHedgedRequest(text: string, run: number): Promise<EdgeSpeechAudio> {
    const { health } = this.#access
    const plan = planHedge(
      Math.max(run, this.#hedgeAttempt),
      this.#form.voice,
      health.dropRate,
      this.#hedgeWidth,
    )
    const { promise, resolve, reject } = Promise.withResolvers<EdgeSpeechAudio>()
    const begun: AbortController[] = []
    const planned = new Set<NodeJS.Timeout>()
    let running = 0
    let winner: AbortController | undefined
    let isDone = false
    let isPodDrop = false

    const dropPlanned = () => {
      for (const timer of planned) clearTimeout(timer)
      planned.clear()
    }
    const keepOnly = (kept?: AbortController) => {
      dropPlanned()
      for (const attempt of begun) if (attempt !== kept) attempt.abort()
    }
    const begin = async (): Promise<void> => {
      const attempt = new AbortController()
      begun.push(attempt)
      running += 1
      const signal = AbortSignal.any([attempt.signal, this.#access.stopped])
      const onFirstAudio = () => {
        winner = attempt
        keepOnly(attempt)
      }
      try {
        const speech = await this.streamOneRequest(text, { signal, onFirstAudio })
        isDone = true
        health.record({ ok: true, hedgedWin: attempt !== begun[0] })
        resolve(speech)
      } catch (error) {
        running -= 1
        if (isDone || attempt.signal.aborted) return
        isPodDrop ||= error instanceof EdgeFailure && error.isPodDrop
        const isOver = attempt === winner || isHopeless(error)
        if (!isOver && planned.size) {
          dropPlanned()
          return begin()
        }
        if (!isOver && running > 0) return
        isDone = true
        keepOnly()
        health.record({ ok: false, isPodDrop })
        reject(error)
      }
    }
    const beginAfter = (ms: number) => {
      const timer = setTimeout(() => {
        planned.delete(timer)
        begin()
      }, ms)
      planned.add(timer)
    }
    for (let index = 1; index < plan.width; index += 1) beginAfter(index * plan.staggerMs)
    if (plan.tailHedgeMs) beginAfter(plan.tailHedgeMs)
    begin()
    return promise
  }

  /** One attempt: a connection of its own for one text. */
  async streamOneRequest(text: string, { signal, onFirstAudio }: AttemptOptions): Promise<EdgeSpeechAudio> {
    const socket = await this.connectWithRetry(signal)
    const answer = receiveSpeech(socket, { ...this.#limits, signal, onFirstAudio })
    const headers = [
      `X-RequestId:${randomBytes(16).toString('hex')}`,
      'Content-Type:application/ssml+xml',
      `X-Timestamp:${this.#access.tokens.formatEdgeTimestamp()}`,
      'Path:ssml',
    ]
    socket.sendText(`${headers.join('\r\n')}\r\n\r\n${buildSsml(text, this.#form)}`)
    return answer
  }

  /** A refusal has already corrected the clock, so the second token may be the right one. */
  async connectWithRetry(signal: AbortSignal): Promise<MinimalEdgeWebSocket> {
    try {
      return await this.connectWithConfig(signal)
    } catch (error) {
      if (error instanceof RefusedError && error.status === 403) return this.connectWithConfig(signal)
      throw error
    }
  }

  /** A connection that has been told which sound is wanted. */
  async connectWithConfig(signal: AbortSignal): Promise<MinimalEdgeWebSocket> {
    const { settings, tokens } = this.#access
    const query = [
      `ClientToken=${settings.TRUSTED_CLIENT_TOKEN}`,
      `ConnectionId=${randomBytes(16).toString('hex')}`,
      `RequestToken=${tokens.generateSecMsGecToken()}`,
      `Sec-MS-GEC-Version=${settings.SEC_MS_GEC_VERSION}`,
    ]
    const target = `${settings.BING_WS_PATH}?${query.join('&')}`
    const machineId = randomBytes(16).toString('hex').toUpperCase()
    const socket = await MinimalEdgeWebSocket.connect(settings, tokens, { target, machineId, signal })
    const metadataoptions = {
      sentenceBoundaryEnabled: 'false',
      wordBoundaryEnabled: String(this.#limits.saveSubtitles),
    }
    const audio = { metadataoptions, outputFormat: this.#outputFormat }
    const headers = [
      `X-Timestamp:${tokens.formatEdgeTimestamp()}`,
      'Content-Type:application/json; charset=utf-8',
      'Path:speech.config',
    ]
    const body = JSON.stringify({ context: { synthesis: { audio } } })
    socket.sendText(`${headers.join('\r\n')}\r\n\r\n${body}\r\n`)
    return socket
  }
}
