import { validateSafeRemoteUrl } from '../../host/index.ts'
import { anyOf } from '../../shared/index.ts'
import { matchClosings, readAttributes, scanTags, type Tag } from '../page/html-tags.ts'
import { readJsonLdBlocks } from '../page/json-ld.ts'
import { decodeHtmlEntities, extractMetaTag } from '../page/page-text.ts'

/* The addresses of the videos that an article itself carries. */

const AD_WORDS = [
  'doubleclick',
  'googlesyndication',
  'adservice',
  'ima3',
  'vpaid',
  'preroll',
  'midroll',
  'analytics',
  'beacon',
  'telemetry',
]
/** These are part of ordinary words: they count as a label of the host, a folder or a file's whole name. */
const WHOLE_AD_NAMES =
  '(?:^(?:[a-z]+:)?//(?:[^/?#]*\\.)?(?:pixel|vast)\\.|/(?:pixel|vast)(?:\\.[a-z\\d]+)?(?=$|[?#])|/vast/)'
/** The address of an advert or of something that counts visitors. */
export const AD_OR_TRACKING_VIDEO_REGEX = new RegExp(`${anyOf(AD_WORDS)}|${WHOLE_AD_NAMES}`, 'i')

const VIDEO_META: readonly [attribute: string, value: string][] = [
  ['property', 'og:video:secure_url'],
  ['property', 'og:video:url'],
  ['property', 'og:video'],
  ['name', 'twitter:player:stream'],
]
const PLAYER_TAGS = new Set(['video', 'source', 'div'])
const PLAYER_ATTRIBUTE = /(?:src|data-vid|data-mp4|data-video-url|data-stream)$/
const ARTICLE_WORDS = /fck_detail|singular-content|detail-content|article-content|content-detail/i
const MEDIA_LINK = /\.(?:mp4|webm|m3u8)(?:\?.*)?$/i
const QUOTED_MEDIA_LINK = /["'](https?:\/\/[^"'\s<>\\]+\.(?:mp4|webm|m3u8)(?:\?[^"'\s<>\\]*)?)["']/gi
const PICTURE = /\.(?:jpe?g|png|webp|gif|avif|svg)(?=[?#]|$)/i
const MAX_CLIPS = 4
const MAX_DATA_DEPTH = 4
const MAX_DATA_CLIPS = 6
const MAX_LINKED_CLIPS = 8

/** Whether an address may be that of an article's own video. */
export function isCleanEditorialVideoUrl(url: string): boolean {
  const text = url.trim()
  if (text === '' || /^(?:data|blob):/i.test(text) || AD_OR_TRACKING_VIDEO_REGEX.test(text)) return false
  // Posters lie in folders called "video".
  if (PICTURE.test(text)) return false
  return /\.(?:mp4|webm|mov|m3u8)(?=[?#]|$)|video|player|stream/i.test(text)
}

/** Adds the videos of a JSON-LD value to those found so far. */
function collectJsonLdVideoUrls(node: unknown, found: Set<string>, depth = 0): void {
  if (!node || typeof node !== 'object' || depth > MAX_DATA_DEPTH || found.size >= MAX_DATA_CLIPS) return
  if (Array.isArray(node)) {
    for (const element of node) collectJsonLdVideoUrls(element, found, depth + 1)
    return
  }
  const { contentUrl, embedUrl, video, '@graph': graph } = node as Record<string, unknown>
  if (typeof contentUrl === 'string' && isCleanEditorialVideoUrl(contentUrl)) found.add(contentUrl.trim())
  if (typeof embedUrl === 'string' && MEDIA_LINK.test(embedUrl.trim())) found.add(embedUrl.trim())
  collectJsonLdVideoUrls(video, found, depth + 1)
  collectJsonLdVideoUrls(graph, found, depth + 1)
}

/** The tags of the article, or of the whole page when nothing marks one. */
function articleTags(html: string): Tag[] {
  const tags = scanTags(html)
  const isArticle = (tag: Tag) => tag.name === 'article'
  const isBody = (tag: Tag) => tag.name === 'div' && ARTICLE_WORDS.test(html.slice(tag.start, tag.end))
  const closings = matchClosings(html, tags)
  for (const isStart of [isArticle, isBody]) {
    const opening = tags.findIndex((tag, index) => !tag.isClosing && closings[index]! > index && isStart(tag))
    if (opening !== -1) return tags.slice(opening, closings[opening]! + 1)
  }
  return tags
}

/** The addresses of the videos in an article's page, at most four. */
export function extractArticleVideosFromHtml(html: string, pageUrl: URL): string[] {
  const found = new Set<string>()
  const offer = (address: string) => {
    if (isCleanEditorialVideoUrl(address)) found.add(address.trim())
  }
  for (const [attribute, value] of VIDEO_META) offer(extractMetaTag(html, attribute, value))
  for (const block of readJsonLdBlocks(html)) collectJsonLdVideoUrls(block, found)

  const tags = articleTags(html)
  for (const tag of tags) {
    if (tag.isClosing || !PLAYER_TAGS.has(tag.name)) continue
    for (const { name, value } of readAttributes(html.slice(tag.start, tag.end)))
      if (PLAYER_ATTRIBUTE.test(name)) offer(decodeHtmlEntities(value))
  }
  const article = html.slice(tags[0]?.start, tags.at(-1)?.end)
  for (const [, link = ''] of article.matchAll(QUOTED_MEDIA_LINK)) {
    const address = decodeHtmlEntities(link)
    if (!AD_OR_TRACKING_VIDEO_REGEX.test(address)) found.add(address)
    if (found.size >= MAX_LINKED_CLIPS) break
  }

  const addresses = new Set<string>()
  for (const candidate of found) {
    const address = validateSafeRemoteUrl(URL.parse(candidate, pageUrl.href)?.href)
    if (address) addresses.add(address.href)
  }
  return [...addresses].slice(0, MAX_CLIPS)
}
