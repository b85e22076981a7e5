import { isHostOfDomain } from '../../shared/index.ts'
import { INTERNATIONAL_SITES } from './international-sites.ts'
import { VIETNAMESE_SITES } from './vietnamese-sites.ts'

/** Addresses by topic; a path lies on the site itself. The first one counts most. */
export type AddressesByTopic = Readonly<Record<string, readonly string[]>>

/** What the program knows about a news site. */
export interface SiteAdapter {
  /** Lower case, without "www."; everything below them belongs to the site too. */
  domains: readonly string[]
  siteName: string
  lang: 'vi' | 'en'
  /** "all" serves only the topic "all". */
  rssByTopic: AddressesByTopic
  htmlByTopic: AddressesByTopic
  mostViewedRss?: readonly string[]
  mostViewedHtml?: readonly string[]
  featuredRss?: readonly string[]
  /** The address of a further page of a listing; empty when the listing has none. */
  buildPageUrl?: (listingUrl: string, page: number) => string
  /** Tested against the path of an address; without it the usual shapes of article addresses count. */
  articleUrlRegex?: RegExp
}

/** The sites that are read without looking for their feeds and sections first. */
export const SITE_ADAPTERS: readonly SiteAdapter[] = [...VIETNAMESE_SITES, ...INTERNATIONAL_SITES]

/** The built-in knowledge of a host, if there is any. */
export function findSiteAdapter(host: string): SiteAdapter | undefined {
  return SITE_ADAPTERS.find(({ domains }) => domains.some((domain) => isHostOfDomain(host, domain)))
}
