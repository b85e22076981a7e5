import type { NewsCandidate } from './candidates.ts'
import { DAY_MS } from './publication-date.ts'

export interface PopularityMetrics {
  score: number
  badge?: string
}

const TIMEFRAME_WORDS: ReadonlyMap<string, string> = new Map([
  ['24h', '24 giờ'],
  ['3d', '3 ngày'],
  ['7d', '1 tuần'],
  ['30d', '1 tháng'],
])
const TOP_PROMINENCE = 15

export const HIGHLIGHT_BADGE = 'Tiêu điểm chuyên mục'
export const mostViewedBadge = (rank: number) => `Đọc nhiều #${rank}`

function viewsBadge(count: number): string {
  return count < 1000
    ? `${count} lượt xem`
    : `${(count / 1000).toFixed(1).replace(/\.0$/, '')} nghìn lượt xem`
}

function prominenceBadge(rank: number, timeframe: string): string {
  const period = TIMEFRAME_WORDS.get(timeframe) ?? 'mọi thời gian'
  return `Nổi bật ${rank <= TOP_PROMINENCE ? 'nhất ' : ''}${period}`
}

/** What a place in a list is worth: less for each further place, but never below the least. */
const worth = (first: number, step: number, least: number, rank: number) =>
  Math.max(least, first - step * (rank - 1))

/** How popular a story is by all that its site and the news search tell; the strongest sign gives the badge. */
export function computePopularityMetrics(
  candidate: NewsCandidate,
  timeframe: string,
  nowMs: number,
): PopularityMetrics {
  const { viewsCount, mostViewedRank, searchProminenceRank, featuredRank, commentsCount, categoryHeroRank } =
    candidate
  const signs: [points: number, badge: string][] = []
  if (viewsCount)
    signs.push([Math.min(2000, Math.round(320 * Math.log10(viewsCount + 10))), viewsBadge(viewsCount)])
  if (mostViewedRank) signs.push([worth(1200, 18, 400, mostViewedRank), mostViewedBadge(mostViewedRank)])
  if (searchProminenceRank)
    signs.push([worth(760, 6, 180, searchProminenceRank), prominenceBadge(searchProminenceRank, timeframe)])
  if (featuredRank) signs.push([worth(520, 10, 150, featuredRank), 'Tin nổi bật'])
  if (commentsCount)
    signs.push([Math.min(600, Math.round(180 * Math.log10(commentsCount + 2))), `${commentsCount} bình luận`])
  if (categoryHeroRank) signs.push([worth(150, 20, 30, categoryHeroRank), HIGHLIGHT_BADGE])

  const { publishedAtMs } = candidate
  const ageDays = publishedAtMs === undefined ? undefined : Math.max(0, nowMs - publishedAtMs) / DAY_MS
  const freshness = ageDays === undefined ? 0 : Math.max(0, Math.round(60 - 1.5 * ageDays))
  return { score: signs.reduce((sum, [points]) => sum + points, freshness), badge: signs[0]?.[1] }
}
