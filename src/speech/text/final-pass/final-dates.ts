import { BLANKS, GAP, type Reading, reading, textBefore, textPattern, WORD_START } from '../reading.ts'
import {
  isValidCalendarDayMonth,
  readDayWordsNorm,
  readMonthWordNorm,
  readYearWordsNorm,
} from '../sweep-numbers.ts'
import { WORDS } from '../word-list.ts'
import { LEFT, RIGHT, sayCount } from './final-forms.ts'

const DAY = '(0?[1-9]|[12]\\d|3[01])'
const MONTH = '(0?[1-9]|1[0-2])'
const YEAR = '((?:1[89]|20|21)\\d{2})'
const DAY_LEAD = `(?:${WORD_START}(ngày|mùng|mồng|sáng|chiều|tối|tháng)${BLANKS})?`

const isDate = (day: string, month: string) => isValidCalendarDayMonth(Number(day), Number(month))
const lead = (written: string | undefined, otherwise: string) => `${written?.toLowerCase() ?? otherwise} `
const dayAndMonth = (day: string, month: string) =>
  `${readDayWordsNorm(day)} ${WORDS.month} ${readMonthWordNorm(month)}`
const inYear = (year: string) => `${WORDS.year} ${readYearWordsNorm(year)}`

const blockedBy = (words: string) => textPattern(`(?:${words.replaceAll(' ', '\\s+')})\\s+$`)
const NO_DATE_AFTER = blockedBy('số|quận|phường|tỉ lệ|tỷ lệ|đạt|câu|phân số|ngõ|ngách|hẻm|điều|khoản')

/** A day and a month alone, unless the word before them makes them something else. */
const bareDate = (pattern: string) =>
  reading(`${LEFT}${pattern}${RIGHT}`, (match) => {
    const [day, month] = match.slice(1).filter((part) => part !== undefined)
    if (!day || !month || !isDate(day, month) || NO_DATE_AFTER.test(textBefore(match, 16))) return undefined
    return dayAndMonth(day, month)
  })

export const FINAL_DATES: readonly Reading[] = [
  reading(
    `${DAY_LEAD}${LEFT}${DAY}${GAP}[-–]${GAP}${DAY}([/.])${MONTH}\\4${YEAR}${RIGHT}`,
    ([, word, first = '', last = '', , month = '', year = '']) => {
      if (!isDate(first, month) || !isDate(last, month)) return undefined
      return `${lead(word, WORDS.day)}${readDayWordsNorm(first)} ${WORDS.to} ${dayAndMonth(last, month)} ${inYear(year)}`
    },
  ),
  reading(
    `${DAY_LEAD}${LEFT}${DAY}([/.\\-])${GAP}${MONTH}${GAP}\\3${GAP}${YEAR}${RIGHT}`,
    ([, word, day = '', , month = '', year = '']) =>
      isDate(day, month) ? `${lead(word, WORDS.day)}${dayAndMonth(day, month)} ${inYear(year)}` : undefined,
  ),
  reading(
    `${DAY_LEAD}${LEFT}${YEAR}([/.\\-])${MONTH}\\3${DAY}${RIGHT}`,
    ([, word, year = '', , month = '', day = '']) =>
      isDate(day, month) ? `${lead(word, WORDS.day)}${dayAndMonth(day, month)} ${inYear(year)}` : undefined,
  ),
  reading(
    `(?:${WORD_START}(tháng)${BLANKS})?${LEFT}${MONTH}([/-])${GAP}${YEAR}${RIGHT}`,
    ([, word, month = '', separator, year = '']) =>
      separator === '-' && !word
        ? undefined
        : `${lead(word, WORDS.month)}${readMonthWordNorm(month)} ${inYear(year)}`,
  ),
  reading(
    `${LEFT}30${GAP}/${GAP}4${GAP}(?:[-–,]|và)${GAP}0?1${GAP}/${GAP}5${RIGHT}`,
    () => `${dayAndMonth('30', '4')}, ${WORDS.earlyDay} ${dayAndMonth('1', '5')}`,
  ),
  reading(`${WORD_START}((?:ngày|mùng|hôm|sáng|chiều|tối|đêm)${BLANKS})${DAY}/${MONTH}${RIGHT}`, (match) => {
    const [, context, day = '', month = ''] = match
    return isDate(day, month) ? `${context}${dayAndMonth(day, month)}` : undefined
  }),
  reading(`${LEFT}24${GAP}/${GAP}7${RIGHT}`, () => `hai mươi tư ${WORDS.ratio} ${sayCount('7')}`),
  bareDate(`(?:(0[1-9])/${MONTH}|([12]\\d|3[01])${GAP}/(0[1-9]))`),
  bareDate(`(1[3-9]|2\\d|3[01])/${MONTH}`),
]
