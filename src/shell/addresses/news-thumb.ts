import {
  BodyLimitError,
  BROWSER_UA,
  readBody,
  safeFetchWithRedirects,
  validateSafeRemoteUrl,
} from '../../host/index.ts'
import { detectSafeRasterImageMime } from './raster-type.ts'

const THUMB_CACHE_MAX_ENTRIES = 180
const THUMB_CACHE_MAX_BYTES = 24 * 1024 * 1024
const THUMB_CACHE_TTL_MS = 30 * 60 * 1000
const THUMB_MAX_SINGLE_BYTES = 4 * 1024 * 1024
const MIN_BYTES = 64
const REQUEST_TIMEOUT_MS = 5500
const BODY_TIMEOUT_MS = 5000
const MAX_REDIRECTS = 3
const FRESH_FOR_PAGE = 'public, max-age=3600'

const REQUEST_HEADERS = {
  'User-Agent': BROWSER_UA,
  Accept: 'image/avif,image/webp,image/png,image/jpeg,image/gif,*/*;q=0.5',
}
const FIXED_HEADERS = { 'Access-Control-Allow-Origin': '*', 'X-Content-Type-Options': 'nosniff' }
/** Picture services carry the address of the original in this parameter. */
const INNER_ADDRESS = 'url'

export interface NewsThumbCacheEntry {
  bytes: Uint8Array
  mime: string
  /** When it was stored, in milliseconds since the epoch. */
  ts: number
}

class Refusal extends Error {
  readonly status: number
  constructor(status: number, reason: string) {
    super(reason)
    this.status = status
  }
}

async function fetchPicture(address: URL) {
  const ask = (url: URL) =>
    safeFetchWithRedirects(url, { headers: REQUEST_HEADERS }, REQUEST_TIMEOUT_MS, MAX_REDIRECTS)
  const response = await ask(address)
  if (response.ok) return response
  await response.body?.cancel()
  const inner = validateSafeRemoteUrl(address.searchParams.get(INNER_ADDRESS))
  const second = inner ? await ask(inner) : response
  if (!second.ok) throw new Refusal(404, 'Picture not found')
  return second
}

async function readPicture(address: URL): Promise<{ bytes: Uint8Array; mime: string }> {
  const response = await fetchPicture(address)
  const refuse = async (status: number, reason: string) => {
    await response.body?.cancel()
    throw new Refusal(status, reason)
  }
  const declared = (response.headers.get('content-type') ?? '').toLowerCase()
  if (declared.includes('html') || declared.includes('svg') || declared.startsWith('text/'))
    await refuse(415, 'Not a picture')
  if (Number(response.headers.get('content-length') ?? 0) > THUMB_MAX_SINGLE_BYTES)
    await refuse(413, 'Picture too large')

  // The browser opens few connections to one host: a picture that trickles in would hold up local ones.
  const limits = { maxBytes: THUMB_MAX_SINGLE_BYTES, timeoutMs: BODY_TIMEOUT_MS }
  const bytes = await readBody(response, limits).catch((error: unknown) => {
    if (error instanceof BodyLimitError && error.reason === 'too-large')
      throw new Refusal(422, 'Picture too large')
    throw error
  })
  if (bytes.length < MIN_BYTES) throw new Refusal(422, 'Picture too small')
  const mime = detectSafeRasterImageMime(bytes)
  if (!mime) throw new Refusal(415, 'Not a known picture')
  return { bytes, mime }
}

/** Fetches the pictures of other sites for the page, and keeps the recent ones in memory. */
export class NewsThumbs {
  /** The first entry is the least recently used. */
  readonly #cache = new Map<string, NewsThumbCacheEntry>()
  #totalBytes = 0

  /** Answers "news-thumb" addresses; the picture's own address stands in the query as `url`. */
  async handleNewsThumbRequest(request: Request): Promise<Response> {
    const method = request.method.toUpperCase()
    const send = (picture: { bytes: Uint8Array; mime: string }) =>
      new Response(method === 'HEAD' ? null : (picture.bytes as Uint8Array<ArrayBuffer>), {
        headers: {
          ...FIXED_HEADERS,
          'Content-Type': picture.mime,
          'Content-Length': String(picture.bytes.length),
          'Cache-Control': FRESH_FOR_PAGE,
        },
      })
    try {
      if (method !== 'GET' && method !== 'HEAD') throw new Refusal(405, 'Method not allowed')
      const address = validateSafeRemoteUrl(new URL(request.url).searchParams.get('url'))
      if (!address) throw new Refusal(403, 'Forbidden address')
      const cached = this.#recall(address.href)
      if (cached) return send(cached)
      const picture = await readPicture(address)
      this.setCachedNewsThumb(address.href, { ...picture, ts: Date.now() })
      return send(picture)
    } catch (error) {
      // Sites fail all the time; the page shows its own picture for that.
      const { status, message } = error instanceof Refusal ? error : new Refusal(404, 'Picture not reachable')
      return new Response(message, {
        status,
        headers: { ...FIXED_HEADERS, 'Content-Type': 'text/plain; charset=utf-8' },
      })
    }
  }

  #recall(key: string): NewsThumbCacheEntry | undefined {
    const entry = this.#cache.get(key)
    if (!entry || Date.now() - entry.ts >= THUMB_CACHE_TTL_MS) return undefined
    this.#cache.delete(key)
    this.#cache.set(key, entry)
    return entry
  }

  #forget(key: string): void {
    this.#totalBytes -= this.#cache.get(key)?.bytes.length ?? 0
    this.#cache.delete(key)
  }

  /** Stores a picture under its address; the least recently used ones make room. */
  setCachedNewsThumb(key: string, entry: NewsThumbCacheEntry): void {
    this.#forget(key)
    for (const oldest of this.#cache.keys()) {
      const fits = this.#totalBytes + entry.bytes.length <= THUMB_CACHE_MAX_BYTES
      if (this.#cache.size < THUMB_CACHE_MAX_ENTRIES && fits) break
      this.#forget(oldest)
    }
    this.#cache.set(key, entry)
    this.#totalBytes += entry.bytes.length
  }
}
