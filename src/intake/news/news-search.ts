import { getNewsTopicOption } from '../../shared/index.ts'
import type { NewsCandidate } from './candidates.ts'
import { extractXmlTag, SUMMARY_LENGTH } from './feed.ts'
import { Markup, stripTags } from './markup.ts'
import { fetchTextSafe } from './page-fetch.ts'
import { parseDateTimestamp } from './publication-date.ts'
import type { SiteAdapter } from './site-adapters.ts'
import { canonicalizeArticleUrl, isLikelyArticleUrl } from './site-address.ts'
import { isValidArticlePreviewThumbnailUrl } from './thumbnail-address.ts'

/* Two public services search the news and answer with feeds: one ranks a site's stories, one finds them. */

const PROMINENCE_TIMEOUT_MS = 9000
const DIRECT_TIMEOUT_MS = 4500
const EDITIONS = { vi: 'hl=vi&gl=VN&ceid=VN:vi', en: 'hl=en-US&gl=US&ceid=US:en' }
const TIME_TOKENS: ReadonlyMap<string, string> = new Map([
  ['24h', 'when:1d'],
  ['3d', 'when:3d'],
  ['7d', 'when:7d'],
  ['30d', 'when:30d'],
])
const PUBLISHER = /\s[-–—|]\s[^-–—|]{2,40}$/
const SHORTEST_PROMINENT_TITLE = 14
const SHORTEST_DIRECT_TITLE = 16

export interface ProminenceTitle {
  title: string
  publishedAtMs?: number
  /** From 1. */
  rank: number
}

/** The word of a query that limits it to a period. */
export const googleNewsTimeToken = (timeframe: string): string => TIME_TOKENS.get(timeframe) ?? ''

async function fetchItems(address: string, timeoutMs: number): Promise<Markup[]> {
  const text = await fetchTextSafe(address, timeoutMs)
  return text ? Array.from(Markup.ofFeed(text).elements('item'), ({ inside }) => inside) : []
}

/** A site's stories as the news search ranks them. */
export async function fetchGoogleNewsProminenceTitles(
  baseDomain: string,
  topicId: string,
  timeframe: string,
  lang: 'vi' | 'en',
): Promise<ProminenceTitle[]> {
  const { searchQueryVi, searchQueryEn } = getNewsTopicOption(topicId)
  const words = lang === 'vi' ? searchQueryVi : searchQueryEn
  const query = [`site:${baseDomain}`, words && `(${words})`, googleNewsTimeToken(timeframe)]
  const search = encodeURIComponent(query.filter(Boolean).join(' '))
  const items = await fetchItems(
    `https://news.google.com/rss/search?q=${search}&${EDITIONS[lang]}`,
    PROMINENCE_TIMEOUT_MS,
  )
  const nowMs = Date.now()
  return items.flatMap((item, place) => {
    const title = stripTags(extractXmlTag(item, 'title')).replace(PUBLISHER, '').trim()
    if (title.length < SHORTEST_PROMINENT_TITLE) return []
    const publishedAtMs = parseDateTimestamp(extractXmlTag(item, 'pubdate'), nowMs).ms
    return [{ title, ...(publishedAtMs !== undefined && { publishedAtMs }), rank: place + 1 }]
  })
}

/** Stories of a site that the news search knows. */
export async function fetchBingNewsDirectCandidates(
  baseDomain: string,
  topicId: string,
  adapter?: SiteAdapter,
): Promise<NewsCandidate[]> {
  const topic = topicId === 'all' ? '' : getNewsTopicOption(topicId).shortLabel
  const search = encodeURIComponent(`site:${baseDomain} ${topic}`.trim())
  const items = await fetchItems(`https://www.bing.com/news/search?q=${search}&format=rss`, DIRECT_TIMEOUT_MS)
  const nowMs = Date.now()
  return items.flatMap((item, place): NewsCandidate[] => {
    const link = stripTags(extractXmlTag(item, 'link'))
    // The service leads readers through itself.
    const url = canonicalizeArticleUrl(URL.parse(link)?.searchParams.get('url') ?? link)
    const title = stripTags(extractXmlTag(item, 'title'))
    if (!url || !isLikelyArticleUrl(url, baseDomain, adapter) || title.length < SHORTEST_DIRECT_TITLE)
      return []
    const picture = stripTags(extractXmlTag(item, 'news:image'))
    const { ms, precision } = parseDateTimestamp(extractXmlTag(item, 'pubdate'), nowMs)
    return [
      {
        url,
        title,
        summary: stripTags(extractXmlTag(item, 'description')).slice(0, SUMMARY_LENGTH),
        ...(isValidArticlePreviewThumbnailUrl(picture) && { thumbnailUrl: picture }),
        ...(ms !== undefined && { publishedAtMs: ms }),
        publishedDatePrecision: precision,
        source: 'search_index',
        topicVerified: false,
        searchProminenceRank: place + 1,
      },
    ]
  })
}
