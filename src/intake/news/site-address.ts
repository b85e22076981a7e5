import { validateSafeRemoteUrl } from '../../host/index.ts'
import { isHostOfDomain } from '../../shared/index.ts'
import { oneLine } from '../page/page-text.ts'
import { foldVietnameseText } from './news-text.ts'
import type { SiteAdapter } from './site-adapters.ts'

/** A news site as the user named it. */
export interface SiteInput {
  /** What the site's paths start from. */
  origin: string
  hostname: string
  /** The host without "www.". */
  baseDomain: string
  inputUrl: string
  inputPath: string
}

const NOT_ARTICLES = [
  'rss|feed|tags?|chu-de|topic|tac-gia|authors?|search|tim-kiem|login|dang-nhap|register|dang-ky|contact',
  'lien-he|about|gioi-thieu|privacy|dieu-khoan|policy|quang-cao|ads|sitemap|wp-admin|wp-content|cdn-cgi',
  'comment|video-clip|podcast|select/shopping',
]
/** Paths under which no article lies. */
export const NON_ARTICLE_PATH_REGEX = new RegExp(`/(?:${NOT_ARTICLES.join('|')})(?:[/?]|$)`, 'i')

const TRACKING_PARAMETERS = [
  'utm_source',
  'utm_medium',
  'utm_campaign',
  'utm_term',
  'utm_content',
  'gclid',
  'fbclid',
  'oc',
  'vn_source',
  'vn_medium',
  'vn_campaign',
  'vn_term',
  'vn_thumb',
]
const FILE_ENDING = /\.(?:jpe?g|png|gif|webp|svg|pdf|css|js|xml|rss|mp3|mp4|zip)$/i
const NUMBERED_SLUG = /-\d{4,}\.(?:html?|chn|ldo|tpo|vnn|aspx)$/i

export const withoutWww = (hostname: string) => hostname.toLowerCase().replace(/^www\./, '')

/** The site behind a typed domain, section or feed; nothing when it can't be one. */
export function normalizeSiteInput(value: unknown): SiteInput | undefined {
  const text = String(value ?? '').trim()
  if (!text) return undefined
  const address = validateSafeRemoteUrl(/^[a-z][a-z\d+.-]*:\/\//i.test(text) ? text : `https://${text}`)
  const baseDomain = withoutWww(address?.hostname ?? '')
  if (!address || !baseDomain.includes('.')) return undefined
  const { origin, hostname, href, pathname } = address
  return { origin, hostname, baseDomain, inputUrl: href, inputPath: pathname }
}

/** Whether the user named a section or a feed, and no whole site. */
export const namesList = ({ inputUrl, inputPath }: SiteInput): boolean =>
  inputPath.length > 2 || canonicalizeArticleUrl(inputUrl)?.includes('?') === true

/** Whether an address lies on a domain or below it. */
export function isHostMatchingSite(address: string, baseDomain: string): boolean {
  const url = URL.parse(address)
  return url !== null && isHostOfDomain(withoutWww(url.hostname), baseDomain)
}

/** The one form of an address under which a story counts once, however it was reached. */
export function canonicalizeArticleUrl(address: string, pageAddress?: string): string | undefined {
  const url = validateSafeRemoteUrl(URL.parse(address, pageAddress)?.href)
  if (!url) return undefined
  url.hash = ''
  for (const name of TRACKING_PARAMETERS) url.searchParams.delete(name)
  url.search = url.searchParams.toString()
  return url.href
}

/** Whether an address of the site looks like one of its articles. */
export function isLikelyArticleUrl(address: string, baseDomain: string, adapter?: SiteAdapter): boolean {
  const domains = [baseDomain, ...(adapter?.domains ?? [])]
  if (!domains.some((domain) => isHostMatchingSite(address, domain))) return false
  const path = URL.parse(address)?.pathname ?? '/'
  if (path.length < 8 || NON_ARTICLE_PATH_REGEX.test(path) || FILE_ENDING.test(path)) return false
  if (adapter?.articleUrlRegex) return adapter.articleUrlRegex.test(path)
  const parts = path.split('/').filter(Boolean)
  const slug = parts.at(-1) ?? ''
  return (
    NUMBERED_SLUG.test(slug) ||
    (/\/20\d{2}\/\d{2}\//.test(path) && slug.length >= 8) ||
    (slug.split('-').length > 3 && slug.length >= 20) ||
    (parts.length >= 2 && slug.length >= 24 && slug.includes('-'))
  )
}

/** The plain words of a title. */
export function titleFingerprint(title: unknown): string {
  return oneLine(foldVietnameseText(title).replace(/[^a-z\d\s]+/g, ' '))
}

/** The same for every script: two stories with one key are one story. */
export function titleKey(title: string): string {
  return oneLine(foldVietnameseText(title).replace(/[^\p{L}\p{M}\p{N}\s]+/gu, ' '))
}
