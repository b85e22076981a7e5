/*
 * Holds the fixed choices for narrowing and ordering news: age windows, sort orders and article
 * counts. The lists pass through `deepFreeze`, and the English names of the windows sit in a
 * separate map under the same ids.
 */
import { deepFreeze } from '../plain-data.ts'

export interface NewsTimeframeOption {
  id: string
  label: string
  shortLabel: string
  /** How old an article may be; absent for no limit. */
  days?: number
}

/**
 * Runs from the narrowest window to the widest. `all` has no `days`, so a reader must take
 * undefined as no limit, not as 0.
 */
export const NEWS_TIMEFRAME_OPTIONS: readonly NewsTimeframeOption[] = deepFreeze([
  { id: '24h', label: '24 giờ qua', shortLabel: '24 giờ', days: 1 },
  { id: '3d', label: '3 ngày qua', shortLabel: '3 ngày', days: 3 },
  { id: '7d', label: '1 tuần qua (7 ngày)', shortLabel: '1 tuần', days: 7 },
  { id: '30d', label: '1 tháng qua (30 ngày)', shortLabel: '1 tháng', days: 30 },
  { id: 'all', label: 'Mọi thời gian', shortLabel: 'Tất cả' },
])

/**
 * Needs a row for each id above; otherwise `get` returns undefined.
 */
export const NEWS_TIMEFRAME_EN: ReadonlyMap<string, string> = new Map([
  ['24h', '24 Hours'],
  ['3d', '3 Days'],
  ['7d', '1 Week'],
  ['30d', '1 Month'],
  ['all', 'Any Time'],
])

export interface NewsSortOption {
  id: 'latest' | 'most_viewed'
  label: string
  desc: string
}

export const NEWS_SORT_OPTIONS: readonly NewsSortOption[] = deepFreeze([
  { id: 'latest', label: 'Mới nhất', desc: 'Xếp theo thời gian đăng gần nhất' },
  {
    id: 'most_viewed',
    label: 'Xem nhiều / Nổi bật nhất',
    desc: 'Ưu tiên bài top xem nhiều, nổi bật & tương tác cao nhất trong khung thời gian',
  },
])

/** Article counts that the news scanner offers. */
export const NEWS_COUNT_PRESETS: readonly number[] = deepFreeze([5, 10, 20, 30, 50])
