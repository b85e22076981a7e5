import { attributeValue, readAttributes, type Tag, textBetween } from '../page/html-tags.ts'
import { decodeHtmlEntities, readableText } from '../page/page-text.ts'
import {
  canonicalizeEditorialImageKey,
  isCleanEditorialImageUrl,
  isTinyThumbnailOrAvatarUrl,
} from '../pictures/picture-addresses.ts'
import { type ArticleBody, findArticleBody } from './article-body.ts'
import {
  NON_EDITORIAL_IMG_ALT_ALWAYS_REGEX,
  NON_EDITORIAL_IMG_CLASS_OR_ID_REGEX,
  NON_EDITORIAL_IMG_TYPES,
  SHORT_NEWSPAPER_MASTHEAD_ALT_REGEX,
  THIRD_PARTY_WIRE_AGENCY_CREDIT_REGEX,
} from './article-rules.ts'

/** What an article's page holds for a video. */
interface ArticleContent {
  paragraphs: string[]
  /** As written in the page: relative to it, and with entities. */
  imageUrls: string[]
}

export const MAX_PICTURES = 24
const MAX_MASTHEAD_CHARS = 36
const MIN_WIDTH = 220
const MIN_HEIGHT = 140
const MAX_SIDE_RATIO = 4.2
const LATE_LOADING = /^(?:.*-)?data-(?:original|src|lazy-src|srcset)$/
/** Fills a film of any quality. */
const ENOUGH_PIXELS = 1600
/** Shorter texts of links are no headlines. */
const MIN_HEADLINE_CHARS = 20
/** A link to another page: neither to a place on this one nor to the picture itself. */
const LEADS_ELSEWHERE = /^(?!#|javascript:).(?!.*\.(?:jpe?g|png|webp|avif|gif)(?:$|\?))/i
const CREDITS = new Set(['figcaption', 'small', 'cite'])

/** Whether a text credits a picture agency. */
export function isThirdPartyWireAgencyCredit(text: string): boolean {
  return THIRD_PARTY_WIRE_AGENCY_CREDIT_REGEX.test(text.replace(/\s+/g, ' ').trim())
}

function isEditorialCaption(raw: string): boolean {
  const text = readableText(raw)
  if (text === '') return true
  const isMasthead = text.length <= MAX_MASTHEAD_CHARS && SHORT_NEWSPAPER_MASTHEAD_ALT_REGEX.test(text)
  return !isMasthead && !NON_EDITORIAL_IMG_ALT_ALWAYS_REGEX.test(text) && !isThirdPartyWireAgencyCredit(text)
}

/** The first size in pixels that a tag gives under one of the names, as an attribute or in an address. */
function sizeHint(tag: string, names: string): number {
  const hint = new RegExp(`(?<![\\p{L}\\p{N}_])(?:${names})\\s*=\\s*["']?\\s*(\\d+)(?![\\d%]|\\.\\d)`, 'iu')
  return Number(hint.exec(tag)?.[1] ?? 0)
}

function isTooSmallOrNarrow(imgTag: string, imageUrl: string): boolean {
  // The other sizes that a picture comes in say nothing about this one.
  const isWrittenIn = readAttributes(imgTag).some(
    ({ name, value }) => name.endsWith('src') && decodeHtmlEntities(value).trim() === imageUrl,
  )
  const others = isWrittenIn ? 'srcset' : 'src(?:set)?'
  const tag = imgTag.replace(new RegExp(`${others}\\s*=\\s*(?:"[^"]*"|'[^']*')`, 'gi'), '')
  const width = sizeHint(tag, 'width|w')
  const height = sizeHint(tag, 'height|h')
  if ((width > 0 && width < MIN_WIDTH) || (height > 0 && height < MIN_HEIGHT)) return true
  return width > 0 && height > 0 && Math.max(width / height, height / width) > MAX_SIDE_RATIO
}

/** Whether an `img` tag with this address shows a photo of the article. */
export function isEditorialArticleImgTag(imgTag: string, imageUrl: string): boolean {
  if (!isCleanEditorialImageUrl(imageUrl) || isTinyThumbnailOrAvatarUrl(imageUrl)) return false
  const attributes = readAttributes(imgTag)
  const attribute = (name: string) => attributeValue(attributes, name) ?? ''
  return (
    !NON_EDITORIAL_IMG_TYPES.has(attribute('data-type').trim().toLowerCase()) &&
    !NON_EDITORIAL_IMG_CLASS_OR_ID_REGEX.test(attribute('class')) &&
    !NON_EDITORIAL_IMG_CLASS_OR_ID_REGEX.test(attribute('id')) &&
    isEditorialCaption(attribute('alt')) &&
    isEditorialCaption(attribute('title')) &&
    !isTooSmallOrNarrow(imgTag, imageUrl)
  )
}

const isPlaceholder = (address: string) => address === '' || /^data:/i.test(address)

/** Of a list of sizes the smallest that is large enough, else the largest; nothing when it names no sizes. */
function bestOfSizes(list: string): string | undefined {
  // Commas belong to addresses of picture services, too.
  const words = list
    .replace(/(\s[\d.]+[wx])\s*,/g, '$1 ')
    .trim()
    .split(/\s+/)
  const sizes = words.flatMap((address, place) => {
    const size = Number.parseFloat(/^[\d.]+[wx]$/.exec(words[place + 1] ?? '')?.[0] ?? '')
    return size > 0 && !isPlaceholder(address) ? [{ address, size }] : []
  })
  sizes.sort((one, other) => one.size - other.size)
  return (sizes.find(({ size }) => size >= ENOUGH_PIXELS) ?? sizes.at(-1))?.address
}

/** The lists of sizes in a tag; where a page loads late, what stands in the usual attributes is a placeholder. */
function sizesOf(tag: string): string {
  const attributes = readAttributes(tag)
  const late = attributes.filter(({ name }) => LATE_LOADING.test(name))
  const lists = (late.length > 0 ? late : attributes).filter(({ name }) => name.endsWith('srcset'))
  return lists.map(({ value }) => value).join(', ')
}

/** The address of a picture; `sources` are the tags that give it in other sizes. */
function addressOf(imgTag: string, sources: readonly string[] = []): string {
  const best = bestOfSizes(sizesOf(imgTag)) ?? bestOfSizes(sources.map(sizesOf).join(', '))
  if (best) return best
  const attributes = readAttributes(imgTag)
  const late = attributes.find(({ name }) => LATE_LOADING.test(name))?.value.trim()
  const [first = ''] = late?.split(/,*(?:\s|$)/, 1) ?? []
  if (!isPlaceholder(first)) return first
  return attributes.find(({ name }) => name === 'src')?.value.trim() ?? ''
}

/** The addresses of all pictures by their `img` tags. */
function addressesOf({ html, tags }: ArticleBody): Map<Tag, string> {
  const textOf = (tag: Tag) => html.slice(tag.start, tag.end)
  const addresses = new Map<Tag, string>()
  let sources: string[] = []
  for (const tag of tags) {
    if (tag.name === 'picture') sources = []
    // Not every ffmpeg reads AVIF.
    else if (tag.name === 'source' && !/image\/avif/i.test(textOf(tag))) sources.push(textOf(tag))
    else if (tag.name === 'img') addresses.set(tag, addressOf(textOf(tag), sources))
  }
  return addresses
}

const keyOf = (address: string) => canonicalizeEditorialImageKey(decodeHtmlEntities(address))

function creditOf({ html, tags }: ArticleBody, opening: number, closing: number): string {
  const credits: string[] = []
  for (let index = opening + 1; index < closing; index += 1) {
    const { name, isClosing } = tags[index]!
    if (isClosing || !CREDITS.has(name)) continue
    let end = index + 1
    while (end < closing && !(tags[end]!.isClosing && tags[end]!.name === name)) end += 1
    credits.push(readableText(textBetween(html, tags, index, end)))
    index = end
  }
  return credits.join(' ').trim() || readableText(textBetween(html, tags, opening, closing))
}

/** The keys of all pictures that stand in a figure with the credit of a picture agency. */
function creditedKeys(body: ArticleBody, pictures: ReadonlyMap<Tag, string>): Set<string> {
  const keys = new Set<string>()
  let opening = -1
  for (const [index, tag] of body.tags.entries()) {
    if (tag.name !== 'figure') continue
    if (!tag.isClosing && opening === -1) opening = index
    if (!tag.isClosing || opening === -1) continue
    if (isThirdPartyWireAgencyCredit(creditOf(body, opening, index)))
      for (const inside of body.tags.slice(opening, index)) {
        const address = pictures.get(inside)
        if (address !== undefined) keys.add(keyOf(address))
      }
    opening = -1
  }
  return keys
}

/** The pictures of teasers: each leads to the same address as a headline. */
function teaserPictures({ html, tags }: ArticleBody): Set<Tag> {
  const headed = new Set<string>()
  const linked = new Map<Tag, string>()
  let opening = -1
  let target = ''
  for (const [index, tag] of tags.entries()) {
    if (tag.name === 'img' && opening !== -1) linked.set(tag, target)
    if (tag.name !== 'a') continue
    if (opening !== -1 && readableText(textBetween(html, tags, opening, index)).length >= MIN_HEADLINE_CHARS)
      headed.add(target)
    const attributes = tag.isClosing ? [] : readAttributes(html.slice(tag.start, tag.end))
    target = attributes.find(({ name }) => name === 'href')?.value.trim() ?? ''
    opening = LEADS_ELSEWHERE.test(target) ? index : -1
  }
  return new Set([...linked].filter(([, address]) => headed.has(address)).map(([tag]) => tag))
}

function picturesOf(body: ArticleBody): string[] {
  const textOf = (tag: Tag) => body.html.slice(tag.start, tag.end)
  const teasers = teaserPictures(body)
  const addresses = new Map([...addressesOf(body)].filter(([tag]) => !teasers.has(tag)))
  const seen = creditedKeys(body, addresses)
  const taken: string[] = []
  for (const [tag, address] of addresses) {
    if (taken.length === MAX_PICTURES) break
    if (!isEditorialArticleImgTag(textOf(tag), decodeHtmlEntities(address))) continue
    const key = keyOf(address)
    if (seen.has(key)) continue
    seen.add(key)
    taken.push(address)
  }
  return taken
}

/** The article's own text and photos in a page. */
export function extractArticleContentAndImagesFromHtml(html: string, tags?: readonly Tag[]): ArticleContent {
  const body = findArticleBody(html, tags)
  return { paragraphs: body.paragraphs, imageUrls: picturesOf(body) }
}
