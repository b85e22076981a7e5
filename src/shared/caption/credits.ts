import { DEFAULT_BRAND_KITS, SHOP_TEXTS_IN_ENGLISH } from '../catalog/brand-kits.ts'
import {
  hostOfAddress,
  isWebAddress,
  matchInternationalNewsSourceByUrl,
  matchOpenLicenseSourceByUrl,
} from '../catalog/news-source-lookups.ts'
import { labelInLanguage } from '../look/film-labels.ts'
import type { BundledBgmTrack } from '../records/index.ts'
import { stripTags } from '../text/markup.ts'
import { PHONE_NUMBER } from '../text/word-patterns.ts'

export interface CreditedPage {
  sourceUrl?: string
  /** What the video's badge says of its source, such as "NGUỒN: BÁO VÙNG CAO". */
  sourceLabel?: string
}

export type CreditedTrack = Pick<BundledBgmTrack, 'name' | 'license'> & {
  /** A music file of the user's own. */
  isCustom?: boolean
}

/** The name behind the word that the studio writes before it in any language. */
const withoutPrefix = (label: string | undefined): string =>
  labelInLanguage(stripTags(label).normalize('NFC'), 'vi-VN').replace(/^nguồn\s*:\s*/i, '')

/** What the badges of a new studio say names no source. */
const BUILT_IN_LABELS = new Set(
  [...DEFAULT_BRAND_KITS.map((kit) => kit.sourceLabel), ...SHOP_TEXTS_IN_ENGLISH.values()].map((label) =>
    withoutPrefix(label).toLowerCase(),
  ),
)
/** Such labels speak of the channel itself. */
const OWN_CHANNEL = /báo chính thống|lumetra|bình luận/i

/** What a badge names as the source; empty where it is one of a new studio's own, or tells whom to call. */
export function readSourceLabel(label: string | undefined): string {
  const name = withoutPrefix(label)
  return BUILT_IN_LABELS.has(name.toLowerCase()) || PHONE_NUMBER.test(name) ? '' : name
}

/** The line that credits the source of a story; empty when there is none to name. */
export function buildSourceAttributionLine(
  { sourceUrl, sourceLabel }: CreditedPage,
  language: 'vi' | 'en' = 'en',
): string {
  const source = language === 'vi' ? '📰 Nguồn:' : '📰 Source:'
  const address = (sourceUrl ?? '').trim()
  const label = readSourceLabel(sourceLabel)
  const isPage = isWebAddress(address)

  const open = matchOpenLicenseSourceByUrl(address || label)
  if (open) {
    const page = isPage ? ` · ${address}` : ''
    return /cc\s*by/i.test(open.licenseBadge)
      ? `${source} ${open.label} — Licensed under ${open.licenseBadge} (${open.licenseUrl})${page}`
      : `${source} ${open.label} (${open.licenseBadge})${page}`
  }
  const foreign = matchInternationalNewsSourceByUrl(address || label)
  if (isPage) {
    const name = foreign?.label || (OWN_CHANNEL.test(label) ? '' : label) || hostOfAddress(address)
    return name ? `${source} ${name} (${address})` : `${source} ${address}`
  }
  return foreign ? `${source} ${foreign.label} (https://${foreign.domain})` : ''
}

const ASKS_FOR_NO_CREDIT =
  /cc0|public domain|không cần ghi (?:nguồn|công)|no (?:attribution|credit) (?:required|needed)/i

/** The line that credits the music; empty where its licence asks for none. */
export function buildBgmAttributionLine(track: CreditedTrack | null | undefined): string {
  if (!track || track.isCustom) return ''
  const license = stripTags(track.license).normalize('NFC')
  if (!license || ASKS_FOR_NO_CREDIT.test(license)) return ''
  return `🎵 Music: "${stripTags(track.name) || 'Background Track'}" — ${license}`
}
