import { foldVietnameseText } from './news-text.ts'

/** How much of a publication time is known. Dates without a time of day stand at noon. */
export type DatePrecision = 'exact' | 'day' | 'none'

export interface PublishedDateReading {
  /** Milliseconds since the epoch. */
  ms?: number
  precision: DatePrecision
}

const MINUTE_MS = 60_000
const HOUR_MS = 60 * MINUTE_MS
export const DAY_MS = 24 * HOUR_MS
/** Sites announce stories, and their clocks and zones are off; what lies further ahead is no publication. */
const AHEAD_MS = 48 * HOUR_MS
/** No date stands further back in a text, and patterns take long for endless ones. */
const LONGEST_TEXT = 2000
const EARLIEST_MS = Date.UTC(2000, 0, 1)

const TIME = String.raw`(\d{1,2}):(\d{2})(?::\d{2})?(?:\s*([AP])M\b)?`
/** What sites write between a day and a time. */
const GAP = String.raw`(?:[\s,T|–-]|lúc|ngày)+`
/** A day before its month, and a time behind or before it. Paths like "/2024/12/05/20241205-a.jpg" hold none. */
const DAY_FIRST = new RegExp(
  String.raw`(?:(?<!\d)${TIME}${GAP})?(?<!\d|\d{4}[/-])(\d{1,2})[/-](\d{1,2})[/-](20\d{2})(?!\d)(?:${GAP}${TIME})?`,
  'i',
)
/** As Americans write it; Vietnamese sites add AM and PM to times like 20:10, or behind a dash. */
const MONTH_FIRST =
  /(?<!\d)(\d{1,2})\/(\d{1,2})\/(20\d{2})[\s,]+(0?\d|1[0-2]):(\d{2})(?::\d{2})?\s*([AP])M\b/i
const YEAR_FIRST = new RegExp(String.raw`(20\d{2})[/-](\d{2})[/-](\d{2})(?:${GAP}${TIME})?`, 'i')
const ZONE = String.raw`(?:\s*(Z|UTC?|[ECMP][SD]T|(?:GMT|UTC)?\s*[+-]\d{1,2}(?::?\d{2})?|GMT))?`
const ISO_8601 = new RegExp(
  String.raw`^(\d{4}-\d{2}-\d{2})[T\s]+(\d{2}:\d{2}(?::\d{2})?)(?:[.,]\d+)?${ZONE}$`,
  'i',
)
const RFC_2822 = new RegExp(
  String.raw`^(?:[a-z]{3,9},?\s+)?(\d{1,2})[\s-]+([a-z]{3})[a-z]*[\s-]+(\d{4}|\d{2})\s+(\d{1,2}:\d{2}(?::\d{2})?)${ZONE}$`,
  'i',
)
const AGES: readonly [pattern: RegExp, unitMs: number, precision: DatePrecision][] = [
  [/(\d+)\s*(?:phut|minutes?|min)\s*(?:truoc|ago)/, MINUTE_MS, 'exact'],
  [/(\d+)\s*(?:gio|hours?|h)\s*(?:truoc|ago)/, HOUR_MS, 'exact'],
  [/(\d+)\s*(?:ngay|days?)\s*(?:truoc|ago)/, DAY_MS, 'day'],
]

/** A day of the local calendar with its time as it was written: hour, minute, and the A of AM or the P of PM. */
function readLocal(
  year: number,
  month: number,
  day: number,
  [hour, minute, half]: readonly (string | undefined)[],
): PublishedDateReading | undefined {
  const isDate = month >= 1 && month <= 12 && day >= 1 && day <= 31
  if (!isDate) return undefined
  if (!hour) return { ms: new Date(year, month - 1, day, 12).getTime(), precision: 'day' }
  const hours = half ? (Number(hour) % 12) + (half.toUpperCase() === 'P' ? 12 : 0) : Number(hour)
  return { ms: new Date(year, month - 1, day, hours, Number(minute)).getTime(), precision: 'exact' }
}

function readMonthFirst(text: string): PublishedDateReading | undefined {
  const [, month, day, year, ...time] = MONTH_FIRST.exec(text) ?? []
  return readLocal(Number(year), Number(month), Number(day), time)
}

function readDayFirst(text: string): PublishedDateReading | undefined {
  const found = DAY_FIRST.exec(text) ?? []
  const [day, month, year] = found.slice(4, 7).map(Number)
  return readLocal(Number(year), Number(month), Number(day), found[7] ? found.slice(7) : found.slice(1, 4))
}

/** A zone as every date parser knows it: "+07" and "GMT+7" become "+0700". */
function plainZone(zone = ''): string {
  const [, sign, hours = '', minutes = '00'] = /([+-])(\d{1,2}):?(\d{2})?$/.exec(zone) ?? []
  return sign ? `${sign}${hours.padStart(2, '0')}${minutes}` : zone
}

function readStandard(text: string): PublishedDateReading | undefined {
  const [, isoDay, isoTime, isoZone] = ISO_8601.exec(text) ?? []
  const [, day, month, year = '', time, zone] = RFC_2822.exec(text) ?? []
  const plain = isoDay
    ? `${isoDay.replaceAll('-', '/')} ${isoTime} ${plainZone(isoZone)}`
    : `${day} ${month} ${year.length === 2 ? `20${year}` : year} ${time} ${plainZone(zone)}`
  if (!isoDay && !day) return undefined
  const ms = Date.parse(plain.trim())
  return ms > EARLIEST_MS ? { ms, precision: 'exact' } : undefined
}

function readYearFirst(text: string): PublishedDateReading | undefined {
  const [, year, month, day, ...time] = YEAR_FIRST.exec(text) ?? []
  return readLocal(Number(year), Number(month), Number(day), time)
}

function readAge(text: string, nowMs: number): PublishedDateReading | undefined {
  const folded = foldVietnameseText(text)
  for (const [pattern, unitMs, precision] of AGES) {
    const count = pattern.exec(folded)?.[1]
    const date = new Date(nowMs - Number(count ?? Number.NaN) * unitMs)
    // Some numbers go beyond all calendars.
    if (!Number.isNaN(date.getTime())) return { ms: date.getTime(), precision }
  }
  if (/\b(?:hom nay|today|vua xong|just now)\b/.test(folded))
    return { ms: nowMs - 30 * MINUTE_MS, precision: 'day' }
  if (/\b(?:hom qua|yesterday)\b/.test(folded)) return { ms: nowMs - DAY_MS, precision: 'day' }
  return undefined
}

/** When something was published, out of any text that says so: feed dates, Vietnamese dates, addresses, ages. */
export function parseDateTimestamp(value: unknown, nowMs = Date.now()): PublishedDateReading {
  const text = String(value ?? '')
    .slice(0, LONGEST_TEXT)
    .trim()
  if (!text) return { precision: 'none' }
  for (const read of [readMonthFirst, readDayFirst, readStandard, readYearFirst]) {
    const reading = read(text)
    if (reading?.ms !== undefined && reading.ms <= nowMs + AHEAD_MS) return reading
  }
  return readAge(text, nowMs) ?? { precision: 'none' }
}

/** How long ago something was published, as the list of found stories says it; a mere day has no hours. */
export function formatPublishedLabel(
  ms: number | undefined,
  nowMs = Date.now(),
  precision: DatePrecision = 'exact',
): string {
  if (!ms) return 'Không rõ giờ đăng'
  const minutes = Math.floor(Math.max(0, nowMs - ms) / MINUTE_MS)
  if (precision !== 'day') {
    if (minutes <= 1) return 'Vừa xong'
    if (minutes < 60) return `${minutes} phút trước`
    if (minutes < 24 * 60) return `${Math.floor(minutes / 60)} giờ trước`
  }
  const date = new Date(ms)
  const twoDigits = (number: number) => String(number).padStart(2, '0')
  return `${twoDigits(date.getDate())}/${twoDigits(date.getMonth() + 1)}/${date.getFullYear()}`
}
