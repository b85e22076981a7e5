import { request } from 'node:https'
import { json } from 'node:stream/consumers'
import type { EdgeServiceSettings } from '../../host/index.ts'
import {
  ALL_EDGE_VOICES,
  type EdgeVoiceEntry,
  errorText,
  formatLiveEdgeVoiceInfo,
  getEdgeVoiceMeta,
  type LiveEdgeVoiceListing,
} from '../../shared/index.ts'

const LIST_TIMEOUT_MS = 12_000

const textOf = (value: unknown) => String(value ?? '').trim()

/** The rows of a list from outside; entries without an id are passed over. */
function readRows(
  list: unknown,
  read: (entry: Record<string, unknown>) => unknown[],
): LiveEdgeVoiceListing[] {
  const entries: unknown[] = Array.isArray(list) ? list : []
  return entries
    .map((entry) => read(Object(entry)))
    .map(([id, gender, locale]) => ({
      id: textOf(id),
      gender: textOf(gender).toLowerCase(),
      locale: textOf(locale),
    }))
    .filter(({ id }) => id !== '')
}

/** The voices that the user's own service offers now. */
export function fetchLiveEdgeVoicesNode(
  settings: EdgeServiceSettings,
  timeoutMs = LIST_TIMEOUT_MS,
): Promise<LiveEdgeVoiceListing[]> {
  return new Promise((resolve, reject) => {
    const asking = request({
      host: settings.BING_HOST,
      port: settings.port,
      path: settings.BING_VOICES_PATH,
      headers: { 'User-Agent': settings.EDGE_UA, Origin: settings.EDGE_ORIGIN, Accept: 'application/json' },
      timeout: timeoutMs,
    })
    asking.on('timeout', () => asking.destroy(new Error('Bing voices list timed out')))
    asking.on('error', reject)
    asking.on('response', (answer) => {
      const { statusCode: status = 0 } = answer
      if (status < 200 || status >= 300) {
        answer.resume()
        return reject(new Error(`Bing voices list answered with status ${status}`))
      }
      const rows = (list: unknown) =>
        readRows(list, ({ ShortName, Name, Gender, Locale }) => [textOf(ShortName) || Name, Gender, Locale])
      json(answer).then(rows).then(resolve, reject)
    })
    asking.end()
  })
}

/** The rows of the worker's answer. */
export const readWorkerVoices = (voices: unknown) =>
  readRows(voices, ({ id, gender, locale }) => [id, gender, locale])

/** The built-in voices and what the service has added since; asked for once it has answered. */
export class LiveEdgeVoices {
  liveEdgeVoicesCache: readonly EdgeVoiceEntry[] | undefined
  readonly #sources: readonly (() => Promise<LiveEdgeVoiceListing[]>)[]
  #building: Promise<readonly EdgeVoiceEntry[]> | undefined

  /** Each source is asked when those before it have failed. */
  constructor(sources: readonly (() => Promise<LiveEdgeVoiceListing[]>)[]) {
    this.#sources = sources
  }

  /** Never fails: without an answer only the built-in voices are listed, and the next call asks again. */
  async listLiveEdgeVoices(): Promise<readonly EdgeVoiceEntry[]> {
    if (this.liveEdgeVoicesCache) return this.liveEdgeVoicesCache
    this.#building ??= this.#build().finally(() => {
      this.#building = undefined
    })
    return this.#building
  }

  /** The gender of a voice, or an empty text. */
  genderOf(voiceId: string): string {
    return getEdgeVoiceMeta(voiceId, this.liveEdgeVoicesCache)?.gender ?? ''
  }

  async #build(): Promise<readonly EdgeVoiceEntry[]> {
    const rows = await this.#ask()
    if (!rows.length) return ALL_EDGE_VOICES
    const known = new Map(ALL_EDGE_VOICES.map((voice) => [voice.id, voice]))
    for (const row of rows) {
      const voice = formatLiveEdgeVoiceInfo(row)
      if (voice && !known.has(voice.id)) known.set(voice.id, voice)
    }
    this.liveEdgeVoicesCache = [...known.values()]
    return this.liveEdgeVoicesCache
  }

  async #ask(): Promise<LiveEdgeVoiceListing[]> {
    for (const source of this.#sources) {
      try {
        return await source()
      } catch (error) {
        // Nobody misses the newest voices enough to be told.
        console.warn('[lumetra] list of Edge voices:', errorText(error))
      }
    }
    return []
  }
}
