import { anyOf } from '../../shared/index.ts'
import {
  BANNER_STAMPING_PORTALS,
  JUNK_PICTURE_HOSTS,
  JUNK_PICTURE_SITE_NAMES,
  STATIC_ASSET_HOSTS,
  TRUSTED_PHOTO_HOSTS,
} from './picture-sites.ts'

/* What a picture's address alone tells about the picture. */

const HOST_START = '^(?:[a-z]+:)?//'
const JOINT = '[-_]?'

const NAME_TOKENS = [
  'banmuon[a-z\\d]*',
  'ggr2[a-z\\d-]*',
  'laptoptn',
  'cacnguon[a-z\\d]*',
  'handle_cert',
  'tto_default_avatar',
  anyOf(['thong bao bct', 'dmca', 'google prefer', 'masthead', 'no image', 'placeholder'], JOINT),
  anyOf(['google news', 'google play', 'app store', 'download app', 'qr code'], JOINT),
  `default${JOINT}(?:thumb|avatar|image|img|og)`,
]
/** Badges that are called like things in the news: they count only when the file has no other name. */
const WHOLE_NAMES = ['pixel', 'tin nhiem', 'bo cong thuong', 'uu tien']
const FOLDERS = 'logo logos brand icon icons avatar avatars badge badges cert certs web_images'
const WORDS = [
  'favicon',
  'sprite',
  'spacer',
  'badge',
  'adsense',
  'blank.gif',
  'banner ad',
  'banner share',
  'fb share',
  'og default',
  'logo share',
  'gazette',
  'worksheet',
  'infographic',
  'flowchart',
  'coloring page',
]

/** The address of a picture that is no photo of an article, or one that may not be used. */
const WATERMARK_OR_JUNK_IMAGE_REGEX = new RegExp(
  [
    anyOf(JUNK_PICTURE_SITE_NAMES),
    `${HOST_START}(?:[^/?#]*\\.)?${anyOf(JUNK_PICTURE_HOSTS)}(?=[/:?#]|$)`,
    `${HOST_START}${anyOf(STATIC_ASSET_HOSTS)}(?=[/:?#]|$)`,
    `${HOST_START}(?:[^/?#]*\\.)?pixel\\.`,
    `(?:^|[/_-])(?:${NAME_TOKENS.join('|')})(?=$|[/_.-])`,
    `/${anyOf(WHOLE_NAMES, JOINT)}(?:\\.[a-z\\d]+)?(?=$|[?#])`,
    `/${anyOf(FOLDERS.split(' '))}/`,
    '/logo|logo[-_.]|[-_.]logo$',
    anyOf(WORDS, JOINT),
    '(?<!\\d)1x1(?!\\d)',
    '\\.pdf(?=[./?]|$)|\\.djvu|\\.svg(?=\\?|$)|/page1-',
  ].join('|'),
  'i',
)

/** The host of a portal that stamps a banner on the pictures it publishes for sharing. */
const BANNER_STAMPED_OG_DOMAIN_REGEX = new RegExp(`(?:^|\\.)${anyOf(BANNER_STAMPING_PORTALS)}$`, 'i')
/** An address or host of editors' photos. */
export const TRUSTED_EDITORIAL_PHOTO_DOMAINS_REGEX = new RegExp(anyOf(TRUSTED_PHOTO_HOSTS), 'i')

/** Whether the address may be that of an article's photo. */
export function isCleanEditorialImageUrl(url: string): boolean {
  const text = url.trim()
  return text !== '' && !/^data:/i.test(text) && !WATERMARK_OR_JUNK_IMAGE_REGEX.test(text)
}

const announces = (digits: string | undefined, below: number) => Number(digits) >= 1 && Number(digits) < below

/** Whether the address itself says that the picture is small. */
export function isTinyThumbnailOrAvatarUrl(url: string): boolean {
  const text = url.trim()
  if (text === '') return true
  const [, width, height] = /\/zoom\/(\d+)_(\d+)\//i.exec(text) ?? []
  if (announces(width, 320) || announces(height, 180)) return true
  return announces(/[?&]w=(\d+)(?=&|$)/i.exec(text)?.[1], 240)
}

/** Whether the share picture of this address or host carries a banner. */
export function isBannerStampedOgDomain(value: string): boolean {
  const host = /^[a-z]+:\/\//i.test(value) ? URL.parse(value)?.hostname : value
  return host !== undefined && BANNER_STAMPED_OG_DOMAIN_REGEX.test(host)
}

const PICTURE_ENDING = /(?:\.(?:jpe?g|png|webp|avif|gif))(?:\.(?:jpe?g|png|webp|avif))?$/
const SIZE_PARAMETERS = ['w', 'h', 'width', 'height', 'q', 'quality', 'dpr', 'fit', 'crop']

/** A key under which different sizes and crops of one picture coincide. */
export function canonicalizeEditorialImageKey(url: string): string {
  const text = url.trim()
  const address = URL.parse(text)
  if (!address) return text.toLowerCase()
  const path = address.pathname
    .toLowerCase()
    .replace(/\/zoom\/\d+_\d+\//g, '/')
    .replace(/\/thumb_w\/\d+\//g, '/')
    .replace(/\/thumb_x\/\d+x\d+\//g, '/')
    .replace(/\/resize\/\d+_\d+\//g, '/')
    .replace(/\/w\d+\//g, '/')
    .replace(/\/crop\/\d+_\d+\//g, '/')
  const lastSegment = path.slice(path.lastIndexOf('/') + 1)
  const name = lastSegment
    .replace(/(?:-|(?<!\d))\d+-\d+-\d+-\d+-crop-\d+(?=(?:\.[a-z]+)+$)/, '')
    .replace(/-crop-\d+(?=(?:\.[a-z]+)+$)/, '')
    .replace(PICTURE_ENDING, '')
  const key = `${address.hostname}|${name || path}`
  if (PICTURE_ENDING.test(lastSegment)) return key
  // One script serves all pictures: the query tells which.
  const query = address.searchParams
  for (const parameter of SIZE_PARAMETERS) query.delete(parameter)
  return query.size > 0 ? `${key}?${query}` : key
}
