import { createHash } from 'node:crypto'
import {
  clamp,
  type DiscoveredArticle,
  getNewsTopicOption,
  type NewsCrawlProgress,
  type NewsDiscoveryRequest,
  type NewsDiscoveryResult,
} from '../../shared/index.ts'
import { hydrateMissingArticleThumbnails } from './article-thumbnails.ts'
import { mergeCandidate, type NewsCandidate } from './candidates.ts'
import { getTimeframeCutoffMs, isSameStory, prepareTitle } from './filters.ts'
import {
  fetchBingNewsDirectCandidates,
  fetchGoogleNewsProminenceTitles,
  type ProminenceTitle,
} from './news-search.ts'
import { computePopularityMetrics, HIGHLIGHT_BADGE, mostViewedBadge } from './popularity.ts'
import { formatPublishedLabel } from './publication-date.ts'
import { findSiteAdapter, type SiteAdapter } from './site-adapters.ts'
import { namesList, normalizeSiteInput, type SiteInput, titleKey } from './site-address.ts'
import { type ScanWish, SiteScan } from './site-scan.ts'

const STEPS = 5
const DEFAULT_LIMIT = 20
const MAX_LIMIT = 50
/** With fewer stories than these, a known site is looked up in the news search too. */
const FEW_STORIES = 5

const LABELS = { direct: 'Tìm kiếm tin tức', prominence: 'Độ nổi bật trên mạng' }
const MESSAGES = {
  badAddress: 'Địa chỉ này không dùng được. Hãy nhập tên miền, đường dẫn chuyên mục hoặc RSS của trang.',
  cancelled: 'Đã dừng quét.',
  unread: (siteName: string) =>
    `Không đọc được địa chỉ đã nhập, nên đã tìm trong các nguồn khác của ${siteName}.`,
  nothing: (domain: string) => `Không tìm thấy bài nào của ${domain}.`,
  noneFits: (domain: string) => `Không có bài nào của ${domain} khớp bộ lọc.`,
  tooFew: (found: number, limit: number, topic: string) =>
    `Chỉ có ${found}/${limit} bài${topic && ` đúng chủ đề ${topic}`}.`,
  noViews: (siteName: string, isNamedList: boolean) =>
    `${siteName} không công bố lượt xem, nên thứ tự dựa trên ${isNamedList ? 'vị trí trong danh sách và giờ đăng' : 'mục đọc nhiều, tin nổi bật và độ phổ biến'}.`,
}

function readWish(request: NewsDiscoveryRequest, site?: SiteInput): ScanWish {
  const nowMs = Date.now()
  const timeframe = request.timeframe || '7d'
  const isOwnTopic = !(request.isTopicPreset && site && namesList(site))
  return {
    topic: getNewsTopicOption(isOwnTopic ? request.topic : 'all').id,
    sortBy: request.sortBy === 'most_viewed' ? 'most_viewed' : 'latest',
    timeframe,
    limit: clamp(Math.trunc(Number(request.limit) || DEFAULT_LIMIT), 1, MAX_LIMIT),
    keywordFilter: request.keywordFilter,
    nowMs,
    cutoffMs: getTimeframeCutoffMs(timeframe, nowMs),
  }
}

const nameFromDomain = (domain: string) => domain.replace(/\.[^.]*$/, '').toUpperCase()

/** Lets the order of the news search count for the stories that it names. */
function markProminentStories(scan: SiteScan, titles: readonly ProminenceTitle[]): void {
  const prepared = titles.map((title) => ({ ...title, ...prepareTitle(title.title) }))
  for (const candidate of scan.candidates.values()) {
    if (!scan.isEligible(candidate)) continue
    const own = prepareTitle(candidate.title)
    const match = prepared.find((title) => isSameStory(own, title))
    if (!match) continue
    candidate.searchProminenceRank = Math.min(candidate.searchProminenceRank ?? match.rank, match.rank)
    if (candidate.publishedAtMs !== undefined || match.publishedAtMs === undefined) continue
    candidate.publishedAtMs = match.publishedAtMs
    candidate.publishedDatePrecision = 'exact'
  }
}

/**
 * Reads what the user named, and the whole site where that was all she named or where it can't be read; answers
 * whether a stop left it time for any of that.
 */
async function readStories(
  scan: SiteScan,
  site: SiteInput,
  isCancelled: () => boolean,
  adapter?: SiteAdapter,
): Promise<boolean> {
  if (namesList(site)) await scan.readNamedList(adapter)
  if (scan.hasNamedList) return true
  if (isCancelled()) return false
  const lists = adapter ? scan.knownLists(adapter) : await scan.findLists()
  if (isCancelled()) return false
  await scan.readLists(lists, adapter)
  if (adapter && scan.candidates.size === 0 && !isCancelled()) {
    // The site has moved its feeds and perhaps its articles too: only its homepage can tell where to.
    const moved = { ...adapter, articleUrlRegex: undefined }
    await scan.readLists(await scan.findLists(moved), moved)
  }
  return true
}

async function searchNews(
  scan: SiteScan,
  { baseDomain }: SiteInput,
  { topic, sortBy, timeframe, limit }: ScanWish,
  progress: (step: number, message: string) => void,
  adapter?: SiteAdapter,
): Promise<void> {
  const isShort = scan.countEligibleCandidates() < limit && (!adapter || scan.candidates.size < FEW_STORIES)
  if (sortBy !== 'most_viewed' && !isShort) return
  const lang = adapter?.lang ?? (baseDomain.endsWith('.vn') ? 'vi' : 'en')
  progress(4, 'Đang kiểm tra độ nổi bật của các bài...')
  const [titles, stories] = await Promise.all([
    sortBy === 'most_viewed' ? fetchGoogleNewsProminenceTitles(baseDomain, topic, timeframe, lang) : [],
    isShort ? fetchBingNewsDirectCandidates(baseDomain, topic, adapter) : [],
  ])
  if (stories.length > 0) scan.labels.add(LABELS.direct)
  for (const story of stories) mergeCandidate(scan.candidates, story)
  if (titles.length > 0) scan.labels.add(LABELS.prominence)
  markProminentStories(scan, titles)
}

/** The stories that fit, each once, best first. */
function rankStories(scan: SiteScan, { sortBy, timeframe, nowMs, limit }: ScanWish) {
  const stories = new Map<string, NewsCandidate>()
  for (const candidate of scan.candidates.values()) {
    const key = titleKey(candidate.title)
    if (key && !stories.has(key) && scan.isEligible(candidate)) stories.set(key, candidate)
  }
  const scored = Array.from(stories.values(), (candidate) => ({
    candidate,
    publishedAtMs: candidate.publishedAtMs ?? 0,
    ...computePopularityMetrics(candidate, timeframe, nowMs),
  }))
  scored.sort((one, other) => {
    const byScore = other.score - one.score
    const byTime = other.publishedAtMs - one.publishedAtMs
    return sortBy === 'most_viewed' ? byScore || byTime : byTime || byScore
  })
  return scored.slice(0, limit)
}

type RankedStory = ReturnType<typeof rankStories>[number]

/** What the window is told of a story itself. */
function describeStory({ candidate, score, badge }: RankedStory, { sortBy, nowMs }: ScanWish) {
  const { url, title, summary, thumbnailUrl, publishedAtMs, viewsCount, commentsCount } = candidate
  const { publishedDatePrecision, mostViewedRank, source } = candidate
  const latestBadge = mostViewedRank && mostViewedBadge(mostViewedRank)
  const popularityBadge = sortBy === 'most_viewed' ? (badge ?? HIGHLIGHT_BADGE) : latestBadge
  return {
    id: `news-${createHash('md5').update(url).digest('hex').slice(0, 10)}`,
    url,
    title,
    summary: summary || title,
    ...(thumbnailUrl && { thumbnailUrl }),
    ...(publishedAtMs !== undefined && {
      publishedAtIso: new Date(publishedAtMs).toISOString(),
      publishedAtMs,
    }),
    publishedLabel: formatPublishedLabel(publishedAtMs, nowMs, publishedDatePrecision),
    popularityScore: score,
    ...(popularityBadge && { popularityBadge }),
    ...(viewsCount !== undefined && { viewsCount }),
    ...(commentsCount !== undefined && { commentsCount }),
    discoverySource: source,
  }
}

/** How the user can let more stories in; empty when she keeps none out. */
function waysToMore({ cutoffMs, keywordFilter, topic }: ScanWish): string {
  const ways = [
    ...(cutoffMs === undefined ? [] : ['chọn khung thời gian dài hơn']),
    ...(keywordFilter?.trim() ? ['bớt từ khóa'] : []),
    ...(topic === 'all' ? [] : ['chọn tất cả chủ đề']),
  ]
  return ways.length > 0 ? `Hãy ${new Intl.ListFormat('vi', { type: 'disjunction' }).format(ways)}.` : ''
}

/** What the user should know about the list: where it comes from, why it is short, what its order rests on. */
function notesOf(
  articles: readonly DiscoveredArticle[],
  { failure, siteName, hasNamedList, candidates }: SiteScan,
  wish: ScanWish,
  site: SiteInput,
  isStopped: boolean,
): string[] {
  const { limit, topic, sortBy } = wish
  const found = articles.length
  if (found === 0 && isStopped) return [MESSAGES.cancelled]
  if (found === 0 && failure) return [failure]
  const notes = namesList(site) && !hasNamedList ? [MESSAGES.unread(siteName)] : []
  // After a stop it is no wonder that there are few.
  if (isStopped) return notes
  if (candidates.size === 0) return [...notes, MESSAGES.nothing(site.baseDomain)]
  if (found === 0) return [...notes, MESSAGES.noneFits(site.baseDomain), waysToMore(wish)]
  const topicName = topic === 'all' ? '' : getNewsTopicOption(topic).shortLabel
  if (found < limit) return [...notes, MESSAGES.tooFew(found, limit, topicName), waysToMore(wish)]
  const hasViews = articles.some(({ viewsCount }) => viewsCount !== undefined)
  return sortBy === 'most_viewed' && !hasViews ? [...notes, MESSAGES.noViews(siteName, hasNamedList)] : notes
}

/**
 * Finds the newest or most read stories of one site. Sources that fail only give nothing; the answer tells when
 * none could be reached.
 */
export async function discoverWebsiteArticles(
  request: NewsDiscoveryRequest,
  onProgress: (progress: NewsCrawlProgress) => void,
  isCancelled: () => boolean,
): Promise<NewsDiscoveryResult> {
  const site = normalizeSiteInput(request.siteUrl)
  const wish = readWish(request, site)
  const { topic, sortBy, timeframe, limit } = wish
  const nothing = { topic, sortBy, timeframe, totalScanned: 0, articles: [], sourcesUsed: [] }
  if (!site) {
    const siteUrl = String(request.siteUrl ?? '')
    return { ok: false, siteUrl, domain: '', siteName: '', ...nothing, errorMessage: MESSAGES.badAddress }
  }
  const { origin, baseDomain: domain } = site
  const adapter = findSiteAdapter(domain)
  const topicLabel = getNewsTopicOption(topic).shortLabel
  const progress = (completed: number, message: string) =>
    onProgress({ phase: 'discovering', completed, total: STEPS, message })
  const scan = new SiteScan(site, adapter?.siteName ?? nameFromDomain(domain), wish, {
    isCancelled,
    progress,
  })

  progress(1, `Đang kết nối ${domain} (${topicLabel})...`)
  if (!(await readStories(scan, site, isCancelled, adapter))) {
    const { siteName } = scan
    return { ok: false, siteUrl: origin, domain, siteName, ...nothing, errorMessage: MESSAGES.cancelled }
  }
  if (!scan.hasNamedList && !isCancelled()) await searchNews(scan, site, wish, progress, adapter)

  progress(5, `Đang chọn ${limit} bài phù hợp nhất...`)
  const { siteName } = scan
  const articles: DiscoveredArticle[] = rankStories(scan, wish).map((story, place) => ({
    ...describeStory(story, wish),
    siteName,
    domain,
    topicLabel,
    rankIndex: place + 1,
  }))

  const withoutPicture = articles.filter(({ thumbnailUrl }) => !thumbnailUrl).length
  if (withoutPicture > 0 && !isCancelled()) {
    progress(5, `Đang lấy ảnh xem trước cho ${withoutPicture} bài...`)
    await hydrateMissingArticleThumbnails(articles, isCancelled)
  }
  const note = notesOf(articles, scan, wish, site, isCancelled()).join(' ').trim()
  return {
    ok: true,
    siteUrl: origin,
    domain,
    siteName,
    topic,
    sortBy,
    timeframe,
    totalScanned: scan.candidates.size,
    articles,
    sourcesUsed: [...scan.labels],
    ...(note && { note }),
  }
}
