import type { DatePrecision } from './publication-date.ts'

/** What kind of source a story was first seen in. */
export type StorySource = 'rss' | 'most_viewed' | 'listing' | 'listing_page' | 'search_index'

/** A story as a scan knows it so far. */
export interface NewsCandidate {
  /** In canonical form. */
  url: string
  title: string
  summary?: string
  thumbnailUrl?: string
  publishedAtMs?: number
  publishedDatePrecision?: DatePrecision
  source: StorySource
  /** It stands in a source that holds only the chosen topic. */
  topicVerified: boolean
  viewsCount?: number
  commentsCount?: number
  /* Places in the site's own lists, from 1. */
  mostViewedRank?: number
  featuredRank?: number
  searchProminenceRank?: number
  categoryHeroRank?: number
}

/** The stories of a scan by address, in the order in which they were first seen. */
export type CandidateMap = Map<string, NewsCandidate>

const COUNTS = ['viewsCount', 'commentsCount'] as const
const RANKS = ['mostViewedRank', 'featuredRank', 'searchProminenceRank', 'categoryHeroRank'] as const

/** Adds a story, or what is new about one that is known already. */
export function mergeCandidate(candidates: CandidateMap, incoming: NewsCandidate): void {
  const stored = candidates.get(incoming.url)
  if (!stored) {
    candidates.set(incoming.url, { ...incoming })
    return
  }
  stored.summary ||= incoming.summary
  stored.thumbnailUrl ||= incoming.thumbnailUrl
  const isBetterDate =
    stored.publishedAtMs === undefined ||
    (stored.publishedDatePrecision !== 'exact' && incoming.publishedDatePrecision === 'exact')
  if (incoming.publishedAtMs !== undefined && isBetterDate) {
    stored.publishedAtMs = incoming.publishedAtMs
    stored.publishedDatePrecision = incoming.publishedDatePrecision
  }
  stored.topicVerified ||= incoming.topicVerified
  for (const name of COUNTS) if (incoming[name]) stored[name] = Math.max(stored[name] ?? 0, incoming[name])
  for (const name of RANKS)
    if (incoming[name]) stored[name] = Math.min(stored[name] ?? Number.POSITIVE_INFINITY, incoming[name])
}
