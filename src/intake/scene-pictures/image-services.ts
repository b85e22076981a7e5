import { setTimeout as wait } from 'node:timers/promises'
import {
  isRecord,
  type DirectorAnswer as JsonRecord,
  textIn,
  validateSafeRemoteUrl,
} from '../../host/index.ts'
import { decodeHtmlEntities } from '../page/page-text.ts'
import type { SearchServices } from '../search-services.ts'
import type { WebImageCandidate } from './candidate-score.ts'

/* The services that know pictures. Each answers candidates, and none when it fails. */

const PAGE_TIMEOUT_MS = 7500
const API_TIMEOUT_MS = 5500
const MOST_OF_A_PAGE = 36
/** With fewer tiles read, a page has another form than expected, and its bare addresses are taken too. */
const FEW_TILES = 10
const UNWANTED = ['pdf', 'diagram', 'gazette', 'infographic', 'template'].map((word) => ` -${word}`).join('')
const LARGE_PHOTOS = '&qft=+filterui:imagesize-large+filterui:photo-photo&form=IRFLTR'
const LANGUAGE = { vi: 'vi-VN,vi;q=0.95,en;q=0.6', en: 'en-US,en;q=0.95' }

/** The pictures of a result page: from the records of its tiles, else from the bare addresses. */
export function parseBingImageCandidatesFromHtml(html: string, page: URL): WebImageCandidate[] {
  const candidates = new Map<string, WebImageCandidate>()
  const take = (found: string, facts: { pageUrl: string; title: string; desc: string }) => {
    const url = validateSafeRemoteUrl(found)?.href
    if (url && !candidates.has(found)) candidates.set(found, { url, referer: page, ...facts, score: 0 })
  }
  const tile = /\bm="\{/g
  for (let found = tile.exec(html); found && candidates.size < MOST_OF_A_PAGE; found = tile.exec(html)) {
    const start = found.index + 3
    const end = html.indexOf('"', start)
    if (end === -1) break
    tile.lastIndex = end
    const record = readTile(html.slice(start, end))
    if (record)
      take(textIn(record, 'murl'), {
        pageUrl: textIn(record, 'purl'),
        title: decodeHtmlEntities(textIn(record, 't')),
        desc: decodeHtmlEntities(textIn(record, 'desc')),
      })
  }
  if (candidates.size >= FEW_TILES) return [...candidates.values()]
  for (const [, address = ''] of html.matchAll(
    /murl(?:"|&quot;):\s*(?:"|&quot;)(https?:[^&"]+)(?:"|&quot;)/gi,
  )) {
    if (candidates.size === MOST_OF_A_PAGE) break
    take(decodeHtmlEntities(address).trim(), { pageUrl: '', title: '', desc: '' })
  }
  return [...candidates.values()]
}

function readTile(value: string): JsonRecord | undefined {
  return value.endsWith('}') && /murl/i.test(value) ? readJson(decodeHtmlEntities(value)) : undefined
}

function readJson(text: string): JsonRecord | undefined {
  try {
    const value: unknown = JSON.parse(text)
    return isRecord(value) ? value : undefined
  } catch {
    // One broken tile among many, or a service that answers a page in place of data.
    return undefined
  }
}

export interface ImagePageRequest {
  query: string
  offset: number
  isVietnamese: boolean
  onlyLargePhotos?: boolean
}

function imagePageRequest({ query, offset, isVietnamese, onlyLargePhotos = false }: ImagePageRequest) {
  const language = isVietnamese ? 'vi' : 'en'
  const address = new URL(
    `https://www.bing.com/images/search?q=${encodeURIComponent(query + UNWANTED)}&first=${offset}${onlyLargePhotos ? LARGE_PHOTOS : ''}&setlang=${language}`,
  )
  const options = { timeoutMs: PAGE_TIMEOUT_MS, headers: { 'Accept-Language': LANGUAGE[language] } }
  return { address, options }
}

/** Asks already for a result page that will be searched soon. */
export function announceImagePage(services: SearchServices, page: ImagePageRequest): void {
  const { address, options } = imagePageRequest(page)
  services.announce(address.href, options)
}

/** One result page of the image search. */
export async function searchImagePage(
  services: SearchServices,
  page: ImagePageRequest,
): Promise<WebImageCandidate[]> {
  const { address, options } = imagePageRequest(page)
  const html = await services.ask(address.href, options)
  if (html === undefined) return []
  const candidates = parseBingImageCandidatesFromHtml(html, address)
  if (candidates.length === 0) services.report(address.host, 'no picture could be read from its answer')
  return candidates
}

/** The records that a JSON answer holds under a name, as a list or by their keys. */
function recordsIn(answer: JsonRecord | undefined, name: string): JsonRecord[] {
  return Object.values(answer?.[name] ?? {}).filter(isRecord)
}

const OPEN_LICENCE_PAUSE_MS = 1000
const LONGEST_PAUSE_MS = 2000
const FEWEST_PIXELS_WIDE = 640

/** Keeps requests a second apart, for all runs together; false when too many wait already. */
const openLicenceTurn = (() => {
  let next = 0
  return async (signal: AbortSignal | undefined): Promise<boolean> => {
    const pause = Math.max(0, next - Date.now())
    if (pause > LONGEST_PAUSE_MS) return false
    next = Date.now() + pause + OPEN_LICENCE_PAUSE_MS
    return wait(pause, true, { signal }).catch(() => false)
  }
})()

/** Pictures under open licences. */
export async function searchOpenLicences(
  services: SearchServices,
  query: string,
): Promise<WebImageCandidate[]> {
  if (services.isOver || !(await openLicenceTurn(services.signal))) return []
  const address = new URL(`https://api.openverse.org/v1/images/?q=${encodeURIComponent(query)}&page_size=10`)
  const headers = { 'User-Agent': 'Lumetra/1.0 (desktop studio)' }
  const answer = await services.ask(address.href, { timeoutMs: API_TIMEOUT_MS, headers })
  return recordsIn(readJson(answer ?? ''), 'results').flatMap((item) => {
    const url = validateSafeRemoteUrl(textIn(item, 'url'))?.href
    if (!url || (item.width && Number(item.width) < FEWEST_PIXELS_WIDE)) return []
    const facts = { pageUrl: textIn(item, 'foreign_landing_url'), title: textIn(item, 'title'), desc: '' }
    return [{ url, referer: address, ...facts, score: 0 }]
  })
}

const WIKI_TYPES = new Set(['image/jpeg', 'image/png'])
const NO_WIKI_PHOTO = /\.(?:pdf|djvu|svg|tiff?|gif)(?:\?|$)/i

/** The pictures in an answer of the wiki's media. */
export function collectWikiMediaCandidates(answer: string | undefined, referer: URL): WebImageCandidate[] {
  const query = readJson(answer ?? '')?.query
  const pages = recordsIn(isRecord(query) ? query : undefined, 'pages')
  return pages
    .sort((one, other) => Number(one.index) - Number(other.index))
    .flatMap((page) => {
      const [info] = recordsIn(page, 'imageinfo')
      const file = textIn(info, 'url')
      const isPhoto = WIKI_TYPES.has(textIn(info, 'mime').toLowerCase()) && !NO_WIKI_PHOTO.test(file)
      const url = isPhoto ? validateSafeRemoteUrl(textIn(info, 'thumburl') || file)?.href : undefined
      const title = textIn(page, 'title').replace(/^File:/i, '')
      return url ? [{ url, referer, pageUrl: file, title, desc: '', score: 0 }] : []
    })
}

/** Pictures of the wiki's media repository. */
export async function searchWikiMedia(services: SearchServices, query: string): Promise<WebImageCandidate[]> {
  const address = new URL('https://commons.wikimedia.org/w/api.php')
  address.search = new URLSearchParams({
    action: 'query',
    format: 'json',
    generator: 'search',
    gsrnamespace: '6',
    gsrlimit: '10',
    gsrsearch: `${query} filetype:bitmap`,
    prop: 'imageinfo',
    iiprop: 'url|mime',
    iiurlwidth: '1280',
  }).toString()
  return collectWikiMediaCandidates(await services.ask(address.href, { timeoutMs: API_TIMEOUT_MS }), address)
}
