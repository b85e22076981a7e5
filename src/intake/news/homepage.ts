import { isWebAddress } from '../../shared/index.ts'
import { isTopicSection } from './filters.ts'
import { Markup } from './markup.ts'
import { decodeHtmlEntities } from './news-text.ts'
import { canonicalizeArticleUrl, isHostMatchingSite, NON_ARTICLE_PATH_REGEX } from './site-address.ts'

const MAX_FEEDS = 4
const MAX_SECTIONS = 3
const LONGEST_SECTION_PATH = 65
const ARTICLE_ENDING = /-\d{6,}\.(?:html?|chn)$/i

/** What a site's homepage tells about where its news are. */
export interface HomepageDiscovery {
  rssUrls: string[]
  /** Its sections for the chosen topic. */
  categoryUrls: string[]
  detectedSiteName?: string
}

/** What a page calls its site. */
export function siteNameOf(page: Markup): string | undefined {
  for (const tag of page.tags('meta')) {
    const attributes = page.attributesOf(tag)
    const property = attributes.findIndex(
      ({ name, value }) => name === 'property' && /^og:site_name$/i.test(value),
    )
    const content = attributes.findLast(({ name }, place) => name === 'content' && place > property)
    if (property === -1 || !content) continue
    const name = decodeHtmlEntities(content.value).trim()
    // Some sites give their address.
    return name && !isWebAddress(name) ? name : undefined
  }
  return undefined
}

/** Finds the name, the feeds and the sections of a site that the program doesn't know. */
export function discoverFeedsAndCategoryLinksFromHomepage(
  html: string,
  pageAddress: string,
  baseDomain: string,
  topicId: string,
): HomepageDiscovery {
  const page = Markup.ofPage(html)
  const resolve = (href: string | undefined) => {
    const url = href && canonicalizeArticleUrl(decodeHtmlEntities(href), pageAddress)
    return url && isHostMatchingSite(url, baseDomain) ? url : undefined
  }

  const feeds = new Set<string>()
  for (const tag of page.tags('link')) {
    const attributes = page.attributesOf(tag)
    if (!attributes.some(({ value }) => /application\/(?:rss|atom)\+xml/i.test(value))) continue
    const url = resolve(attributes.find(({ name }) => name === 'href')?.value)
    if (url) feeds.add(url)
  }

  const sections = new Set<string>()
  if (topicId !== 'all') {
    for (const { opening, inside } of page.elements('a')) {
      if (sections.size === MAX_SECTIONS) break
      const url = resolve(page.attributeOf(opening, 'href'))
      const path = URL.parse(url ?? '')?.pathname.toLowerCase() ?? '/'
      if (!url || path === '/' || path.length > LONGEST_SECTION_PATH) continue
      if (ARTICLE_ENDING.test(path) || NON_ARTICLE_PATH_REGEX.test(path)) continue
      if (isTopicSection(path, inside.text, topicId)) sections.add(url)
    }
  }
  return {
    rssUrls: [...feeds].slice(0, MAX_FEEDS),
    categoryUrls: [...sections],
    detectedSiteName: siteNameOf(page),
  }
}
