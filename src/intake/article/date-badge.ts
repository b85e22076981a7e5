import { dateBadge, formatTodayVietnameseBadge } from '../../shared/index.ts'

/** The date badge for a date that a page names, in whatever form; today's when it names none. */
export function formatVietnameseDateBadge(text: string): string {
  const iso = /(\d{4})-(\d{2})-(\d{2})/.exec(text)
  const day = iso ? iso.slice(1).reverse() : /(\d{1,2})[/-](\d{1,2})[/-](20\d{2})/.exec(text)?.slice(1)
  return day ? dateBadge(day) : formatTodayVietnameseBadge()
}
