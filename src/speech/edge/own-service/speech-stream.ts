import { EdgeFailure } from '../edge-failure.ts'
import type { MinimalEdgeWebSocket } from './edge-socket.ts'

/* What one connection brings after a text was sent: sound in pieces, word times, and the end of the turn. */

export interface EdgeWordBoundary {
  word: string
  startMs: number
  endMs: number
}

export interface EdgeSpeechAudio {
  /** MP3. */
  buffer: Buffer
  wordBoundaries: EdgeWordBoundary[]
  /** The connection ended before the service had said that this is all. */
  incomplete: boolean
}

export interface StreamLimits {
  /** In milliseconds: for the whole answer, for its first sound, and between two pieces. */
  timeout: number
  firstAudioTimeout: number
  idleTimeout: number
  /** Whether the times of the words are wanted. */
  saveSubtitles: boolean
}

interface StreamOptions extends StreamLimits {
  signal: AbortSignal
  onFirstAudio(): void
}

const FEWEST_BYTES = 64
/** A connection that closes properly after more than this has said most of the text. */
const MOST_OF_A_TEXT = 1000
const NORMAL_CLOSE = 1000
const ABNORMAL_CLOSE = 1006
const SHORTEST_WORD_MS = 15
const UNITS_A_MS = 10_000
const AUDIO_PATH = 'Path:audio\r\n'

/** The sound in a binary message: what follows its header. */
function soundOf(message: Buffer): Buffer | undefined {
  const end = message.length >= 2 ? 2 + message.readUInt16BE(0) : Number.POSITIVE_INFINITY
  if (end <= message.length) return message.subarray(end)
  const path = message.indexOf(AUDIO_PATH)
  return path < 0 ? undefined : message.subarray(path + AUDIO_PATH.length)
}

interface Metadata {
  Metadata?: {
    Type?: string
    Data?: { Offset?: number; Duration?: number; text?: { Text?: string } }
  }[]
}

/** The words of a metadata message; none when it can't be read. */
function wordsOf(body: string): EdgeWordBoundary[] {
  let items: Metadata['Metadata']
  try {
    items = (JSON.parse(body) as Metadata).Metadata
  } catch {
    return [] // The sound is worth having without the times of these words.
  }
  return (Array.isArray(items) ? items : []).flatMap((item) => {
    const word = String(item?.Data?.text?.Text ?? '').trim()
    if (item?.Type !== 'WordBoundary' || !word) return []
    const startMs = Math.max(0, Math.floor((Number(item.Data?.Offset) || 0) / UNITS_A_MS))
    const duration = Math.round((Number(item.Data?.Duration) || 0) / UNITS_A_MS)
    return [{ word, startMs, endMs: startMs + Math.max(SHORTEST_WORD_MS, duration) }]
  })
}

/** Listens on a connection until everything has come; the connection is closed afterwards. */
export function receiveSpeech(
  socket: MinimalEdgeWebSocket,
  options: StreamOptions,
): Promise<EdgeSpeechAudio> {
  const { signal, timeout, firstAudioTimeout, idleTimeout } = options
  const sound: Buffer[] = []
  const wordBoundaries: EdgeWordBoundary[] = []
  let bytes = 0
  let idle: NodeJS.Timeout | undefined
  const { promise, resolve, reject } = Promise.withResolvers<EdgeSpeechAudio>()

  const fail = (error: unknown) => {
    socket.terminate()
    reject(error)
  }
  const lateAfter = (ms: number, what: string) =>
    setTimeout(() => fail(new EdgeFailure('timeout', `Timed out: ${what} (${Math.round(ms / 1000)}s)`)), ms)
  const whole = lateAfter(timeout, 'no end of the speech')
  const first = lateAfter(firstAudioTimeout, 'no sound')
  const keepWaiting = () => {
    clearTimeout(idle)
    idle = lateAfter(idleTimeout, 'no more sound')
  }
  const onAbort = () => fail(signal.reason)
  signal.addEventListener('abort', onAbort, { once: true })
  const finish = (incomplete: boolean) => {
    socket.close()
    resolve({ buffer: Buffer.concat(sound), wordBoundaries, incomplete })
  }

  const takeSound = (message: Buffer) => {
    const piece = soundOf(message)
    if (!piece?.length) return
    if (!bytes) {
      clearTimeout(first)
      options.onFirstAudio()
    }
    keepWaiting()
    sound.push(piece)
    bytes += piece.length
  }
  const takeText = (message: string) => {
    if (bytes) keepWaiting()
    const [head = '', ...body] = message.split('\r\n\r\n')
    const path = /^Path:\s*(\S+)/im.exec(head)?.[1]
    if (path === 'audio.metadata' && options.saveSubtitles)
      wordBoundaries.push(...wordsOf(body.join('\r\n\r\n')))
    if (path !== 'turn.end') return
    if (bytes >= FEWEST_BYTES) return finish(false)
    socket.close()
    reject(new EdgeFailure('silent', `Edge TTS reached the turn end with ${bytes} audio bytes`, true))
  }
  socket.listen({
    onMessage: (payload, isBinary) => (isBinary ? takeSound(payload) : takeText(payload.toString())),
    onError: fail,
    onClose: (code) => {
      if (code === NORMAL_CLOSE && bytes > MOST_OF_A_TEXT) return finish(true)
      const isPodDrop = code === ABNORMAL_CLOSE || !bytes
      fail(new EdgeFailure('dropped', `Edge WebSocket closed prematurely (${code})`, isPodDrop))
    },
  })
  if (signal.aborted) onAbort()
  return promise.finally(() => {
    for (const timer of [whole, first, idle]) clearTimeout(timer)
    signal.removeEventListener('abort', onAbort)
  })
}
