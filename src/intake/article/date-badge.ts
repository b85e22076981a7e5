import { formatTodayVietnameseBadge } from '../../shared/index.ts'

const PREFIX = 'NGÀY '

/** The date badge for a date that a page names, in whatever form; today's when it names none. */
export function formatVietnameseDateBadge(text: string): string {
  const iso = /(\d{4})-(\d{2})-(\d{2})/.exec(text)
  if (iso) return `${PREFIX}${iso[3]}/${iso[2]}/${iso[1]}`
  const [, day, month, year] = /(\d{1,2})[/-](\d{1,2})[/-](20\d{2})/.exec(text) ?? []
  if (day && month) return `${PREFIX}${day.padStart(2, '0')}/${month.padStart(2, '0')}/${year}`
  return formatTodayVietnameseBadge()
}
