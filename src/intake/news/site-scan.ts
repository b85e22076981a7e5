import type { NewsSortOrder } from '../../shared/index.ts'
import { explainFailure } from '../page/harvest-messages.ts'
import { type CandidateMap, mergeCandidate, type NewsCandidate } from './candidates.ts'
import { isFeed, parseRssOrAtomFeed } from './feed.ts'
import { isTopicSection, matchesCustomKeywords, matchesTopicKeywords } from './filters.ts'
import { discoverFeedsAndCategoryLinksFromHomepage, siteNameOf } from './homepage.ts'
import { extractArticlesFromListingHtml } from './listing.ts'
import { Markup } from './markup.ts'
import { fetchText } from './page-fetch.ts'
import { DAY_MS } from './publication-date.ts'
import type { SiteAdapter } from './site-adapters.ts'
import type { SiteInput } from './site-address.ts'

const HOMEPAGE_TIMEOUT_MS = 7500
const FEED_TIMEOUT_MS = 6500
const LISTING_TIMEOUT_MS = 7500
const FURTHER_PAGE_TIMEOUT_MS = 7000
/** Where most sites keep a feed that their homepage doesn't name. */
const USUAL_FEEDS = ['/rss', '/feed', '/rss.xml']
/** Sites forget lists of their best stories, which then stand still for years. */
const FORGOTTEN_AFTER_MS = 30 * DAY_MS
const LAST_PAGES: ReadonlyMap<string, number> = new Map([
  ['7d', 5],
  ['30d', 8],
  ['all', 8],
])
const LEAST_TARGET_BY_VIEWS = 30

const LABELS = {
  homepage: 'Trang chủ',
  feed: 'RSS',
  featuredFeed: 'RSS tin nổi bật',
  mostViewedFeed: 'RSS đọc nhiều',
  listing: 'Trang chuyên mục',
  mostViewedPage: 'Trang đọc nhiều',
  furtherPages: 'Các trang tiếp theo',
} as const

/** What is looked for, with all defaults in place. */
export interface ScanWish {
  topic: string
  sortBy: NewsSortOrder
  timeframe: string
  limit: number
  keywordFilter?: string
  /** All dates of a scan are judged by one clock. */
  nowMs: number
  /** Older stories don't belong to the period. */
  cutoffMs?: number
}

/** A feed or page that lists stories. */
interface StoryList {
  url: string
  topicVerified: boolean
  isMostViewed?: boolean
  isFeatured?: boolean
}

interface Lists {
  feeds: StoryList[]
  pages: StoryList[]
}

interface Steps {
  isCancelled(): boolean
  progress(step: number, message: string): void
}

/** Gathers the stories of one site: from its feeds, and from its pages as far as the feeds fall short. */
export class SiteScan {
  readonly candidates: CandidateMap = new Map()
  /** The kinds of source that answered. */
  readonly labels = new Set<string>()
  siteName: string
  /** The section or feed that the user named has stories. They are all that she wants. */
  hasNamedList = false
  readonly #site: SiteInput
  readonly #wish: ScanWish
  readonly #steps: Steps
  readonly #fits = new Map<NewsCandidate, { summary?: string; fits: boolean }>()
  #hasAnswered = false
  #failure = ''

  constructor(site: SiteInput, siteName: string, wish: ScanWish, steps: Steps) {
    this.#site = site
    this.siteName = siteName
    this.#wish = wish
    this.#steps = steps
  }

  /** Why nothing of the site could be read; empty when something could. */
  get failure(): string {
    return this.#hasAnswered ? '' : this.#failure
  }

  /** Whether a story fits all that the user asked for. */
  isEligible(candidate: NewsCandidate): boolean {
    const { cutoffMs, topic, keywordFilter } = this.#wish
    if (cutoffMs !== undefined && (candidate.publishedAtMs ?? cutoffMs) < cutoffMs) return false
    const known = this.#fits.get(candidate)
    if (known && known.summary === candidate.summary && (known.fits || !candidate.topicVerified))
      return known.fits
    const fits = matchesTopicKeywords(candidate, topic) && matchesCustomKeywords(candidate, keywordFilter)
    this.#fits.set(candidate, { summary: candidate.summary, fits })
    return fits
  }

  countEligibleCandidates(): number {
    let count = 0
    for (const candidate of this.candidates.values()) if (this.isEligible(candidate)) count += 1
    return count
  }

  /** Reads only what the user named: a feed, or a section with its further pages. */
  async readNamedList(adapter?: SiteAdapter): Promise<void> {
    const { inputUrl, inputPath } = this.#site
    const { topic } = this.#wish
    const list = { url: inputUrl, topicVerified: topic === 'all' || isTopicSection(inputPath, '', topic) }
    this.#steps.progress(2, 'Đang đọc địa chỉ đã nhập...')
    const text = await this.#fetch(inputUrl, LISTING_TIMEOUT_MS)
    if (!text) return
    const isPage = !isFeed(text)
    if (isPage) this.#readPage(text, list, adapter)
    else this.#readFeed(text, list, adapter, true)
    this.hasNamedList = this.candidates.size > 0
    if (!isPage || !this.hasNamedList) return
    if (!adapter) this.siteName = siteNameOf(Markup.ofPage(text)) ?? this.siteName
    this.labels.add(LABELS.listing)
    await this.#readFurtherPages(list, adapter)
  }

  /** Where a known site lists its stories. */
  knownLists(adapter: SiteAdapter): Lists {
    const { topic, sortBy } = this.#wish
    const isOfTopic = { topicVerified: true }
    const feeds = this.#lists(adapter.rssByTopic[topic], isOfTopic)
    const pages = this.#lists(adapter.htmlByTopic[topic], isOfTopic)
    if (sortBy === 'most_viewed') {
      const isAny = { topicVerified: topic === 'all' }
      feeds.push(...this.#lists(adapter.mostViewedRss, { ...isAny, isMostViewed: true }))
      feeds.push(...this.#lists(adapter.featuredRss, { ...isAny, isFeatured: true }))
      pages.push(...this.#lists(adapter.mostViewedHtml, { ...isAny, isMostViewed: true }))
    }
    return { feeds, pages }
  }

  /** Where a site says on its homepage that its stories are; those of the homepage itself are read at once. */
  async findLists(adapter?: SiteAdapter): Promise<Lists> {
    const { topic } = this.#wish
    const { origin, baseDomain } = this.#site
    const isAny = { topicVerified: topic === 'all' }
    let feeds: StoryList[] = []
    let pages: StoryList[] = []
    const homepage = await this.#fetch(origin, HOMEPAGE_TIMEOUT_MS)
    if (homepage) {
      this.labels.add(LABELS.homepage)
      const found = discoverFeedsAndCategoryLinksFromHomepage(homepage, origin, baseDomain, topic)
      if (!adapter) this.siteName = found.detectedSiteName ?? this.siteName
      feeds = this.#lists(found.rssUrls, isAny)
      pages = this.#lists(found.categoryUrls, { topicVerified: true })
      this.#readPage(homepage, { url: origin, ...isAny }, adapter)
    }
    return { feeds: feeds.length > 0 ? feeds : this.#lists(USUAL_FEEDS, isAny), pages }
  }

  #lists(addresses: readonly string[] = [], about: Omit<StoryList, 'url'>): StoryList[] {
    return addresses.map((address) => ({ url: new URL(address, this.#site.origin).href, ...about }))
  }

  /** Reads the lists: all feeds, and as many pages as are needed. */
  async readLists(lists: Lists, adapter?: SiteAdapter): Promise<void> {
    const { sortBy, limit } = this.#wish
    const feeds = uniqueLists(lists.feeds)
    const pages = uniqueLists(lists.pages)
    this.#steps.progress(2, `Đang đọc RSS của ${this.siteName}...`)
    let needsPages = feeds.length === 0
    if (feeds.length > 0) {
      const present = await Promise.all(feeds.map((feed) => this.fetchFeedSource(feed, adapter)))
      const hasMostViewed = feeds.some(({ isMostViewed }, place) => isMostViewed && present[place])
      needsPages =
        (sortBy === 'most_viewed' && !hasMostViewed && pages.some(({ isMostViewed }) => isMostViewed)) ||
        this.countEligibleCandidates() < limit
      if (needsPages) this.#steps.progress(3, `Đang đọc các trang tin của ${this.siteName}...`)
    }
    if (needsPages) await this.fetchHtmlListingSources(pages, adapter)
    const section = pages.find((page) => !page.isMostViewed)
    if (section) await this.#readFurtherPages(section, adapter)
  }

  /** Reads one feed; answers whether it has anything to say. */
  async fetchFeedSource(feed: StoryList, adapter?: SiteAdapter): Promise<boolean> {
    const text = await this.#fetch(feed.url, FEED_TIMEOUT_MS)
    return text !== undefined && isFeed(text) && this.#readFeed(text, feed, adapter)
  }

  #readFeed(text: string, feed: StoryList, adapter?: SiteAdapter, isOwnChoice = false): boolean {
    const { origin, baseDomain } = this.#site
    const { isMostViewed, isFeatured, topicVerified } = feed
    const stories = parseRssOrAtomFeed(text, origin, baseDomain, {
      source: isMostViewed ? 'most_viewed' : 'rss',
      topicVerified,
      isMostViewedFeed: isMostViewed,
      isFeaturedFeed: isFeatured,
      isOwnChoice,
      adapter,
      nowMs: this.#wish.nowMs,
    })
    if ((isMostViewed || isFeatured) && isForgotten(stories, this.#wish.nowMs)) return false
    this.labels.add(isMostViewed ? LABELS.mostViewedFeed : isFeatured ? LABELS.featuredFeed : LABELS.feed)
    this.#merge(stories)
    return true
  }

  /** Reads all listing pages; some sites name a feed among their sections. */
  async fetchHtmlListingSources(pages: readonly StoryList[], adapter?: SiteAdapter): Promise<void> {
    if (this.#steps.isCancelled()) return
    const texts = await Promise.all(pages.map(({ url }) => this.#fetch(url, LISTING_TIMEOUT_MS)))
    for (const [place, page] of pages.entries()) {
      const text = texts[place]
      if (!text) continue
      if (isFeed(text)) {
        this.#readFeed(text, page, adapter)
        continue
      }
      this.labels.add(page.isMostViewed ? LABELS.mostViewedPage : LABELS.listing)
      this.#readPage(text, page, adapter)
    }
  }

  #readPage(html: string, page: StoryList, adapter?: SiteAdapter): void {
    this.#merge(
      extractArticlesFromListingHtml(html, page.url, this.#site.baseDomain, {
        source: page.isMostViewed ? 'most_viewed' : 'listing',
        topicVerified: page.topicVerified,
        isMostViewedPage: page.isMostViewed,
        adapter,
        nowMs: this.#wish.nowMs,
      }),
    )
  }

  /** The stories of a section's further page. */
  async fetchListingPage(
    section: StoryList,
    pageNumber: number,
    adapter: SiteAdapter,
  ): Promise<NewsCandidate[]> {
    const url = adapter.buildPageUrl?.(section.url, pageNumber)
    const html = url && (await this.#fetch(url, FURTHER_PAGE_TIMEOUT_MS))
    if (!html) return []
    const stories = extractArticlesFromListingHtml(html, url, this.#site.baseDomain, {
      source: 'listing_page',
      topicVerified: section.topicVerified,
      adapter,
      pageNumber,
      nowMs: this.#wish.nowMs,
    })
    if (stories.length > 0) this.labels.add(LABELS.furtherPages)
    return stories
  }

  async #readFurtherPages(section: StoryList, adapter?: SiteAdapter): Promise<void> {
    if (!adapter?.buildPageUrl) return
    const { sortBy, limit, timeframe, cutoffMs } = this.#wish
    const byViews = sortBy === 'most_viewed'
    const target = byViews ? Math.max(2 * limit, LEAST_TARGET_BY_VIEWS) : limit
    const verified = [...this.candidates.values()].filter(({ topicVerified }) => topicVerified)
    const reachesBack = cutoffMs !== undefined && oldestOf(verified) <= cutoffMs + DAY_MS
    const isLongPeriod = timeframe === '7d' || timeframe === '30d'
    if (this.#steps.isCancelled()) return
    if (this.countEligibleCandidates() >= target && !(byViews && isLongPeriod && !reachesBack)) return

    const last = LAST_PAGES.get(timeframe) ?? 3
    this.#steps.progress(3, `Đang đọc thêm đến trang ${last} của chuyên mục...`)
    for (let page = 2; page <= last && !this.#steps.isCancelled(); page += 2) {
      const numbers = [page, page + 1].filter((number) => number <= last)
      const found = await Promise.all(
        numbers.map((number) => this.fetchListingPage(section, number, adapter)),
      )
      const stories = found.flat()
      const hasNew = stories.some(({ url }) => !this.candidates.has(url))
      this.#merge(stories)
      if (!hasNew || (cutoffMs !== undefined && oldestOf(stories) < cutoffMs)) return
      if (!byViews && this.countEligibleCandidates() >= target) return
    }
  }

  #merge(stories: readonly NewsCandidate[]): void {
    for (const story of stories) mergeCandidate(this.candidates, story)
  }

  async #fetch(url: string, timeoutMs: number): Promise<string | undefined> {
    try {
      const text = await fetchText(url, timeoutMs)
      this.#hasAnswered = true
      return text || undefined
    } catch (error) {
      // One source less; the reason counts when there is no other.
      this.#failure ||= explainFailure(error, new URL(url))
      return undefined
    }
  }
}

/** Each address once, in its first place and with what was said about it last. */
function uniqueLists(lists: readonly StoryList[]): StoryList[] {
  return [...new Map(lists.map((list) => [list.url, list])).values()]
}

/** The time of the oldest dated story; without one, later than all. */
function oldestOf(stories: readonly NewsCandidate[]): number {
  return stories.reduce(
    (oldest, { publishedAtMs = oldest }) => Math.min(oldest, publishedAtMs),
    Number.POSITIVE_INFINITY,
  )
}

/** Whether all dated stories of a list are long past. */
function isForgotten(stories: readonly NewsCandidate[], nowMs: number): boolean {
  const dates = stories.flatMap(({ publishedAtMs }) => publishedAtMs ?? [])
  return dates.length > 0 && dates.every((date) => date < nowMs - FORGOTTEN_AFTER_MS)
}
