import { CLOCK_BEFORE, NO_CLOCK_BEFORE } from '../context-words.ts'
import { type Reading, readAloud, reading, textBefore, WORD_END, WORD_START } from '../reading.ts'
import { readDecimalVi, readIntegerVi } from '../rule-numbers.ts'
import { WORDS } from '../word-list.ts'

const CLOCK_START = '(?<![\\p{L}\\p{N}:])'
const CLOCK_END = '(?![\\p{L}\\p{N}:])'
const HOUR = '(\\d{1,2})'
const SIXTY = '([0-5]\\d)'

const count = (number: string, word: string) => `${readIntegerVi(String(Number(number)))} ${word}`

/** Scores and picture shapes are written like clock times. */
function isClockTime(match: RegExpExecArray): boolean {
  const before = textBefore(match, 28)
  return !NO_CLOCK_BEFORE.test(before) && (match[0] !== '9:16' || CLOCK_BEFORE.test(before))
}

const MINUTE_MARK = "['’′]"
const SECOND_MARK = `(?:["”″]|${MINUTE_MARK}{2})`
/** The mark behind "'… số 10'" closes a quotation. */
const OPEN_QUOTE_BEFORE = /(?:^|[\s(])['‘][^'’]*$/

const SPLIT_SECONDS = '(?:[.,](\\d{1,3}))?'

/** "Saka 12', 78'" */
const PLAYER_BEFORE = /(?:\p{Lu}\p{L}{1,12}|['’′][,;]|\()\s?$/u

const SCORER_BEFORE = /(?<!\p{L})(?:hat-trick|cú đúp|ghi bàn|lập công|thẻ (?:đỏ|vàng))(?!\p{L})/iu

/** Whether minutes say when something happened in a match: "2-2: Saka 12', 78'". */
function isMinuteOfMatch(before: string): boolean {
  const scores = [...before.matchAll(/(?<!\d)(\d{1,2})[-–](\d{1,2})(?=(\s\p{Lu})?)(?![\d'’])/gu)]
  const isPlayed = scores.some(([, home, guests, name]) => name || Number(home) >= Number(guests))
  return (isPlayed || SCORER_BEFORE.test(before)) && PLAYER_BEFORE.test(before)
}

/** "Nấu 10p", "6-10'", "massage 120p"; "4K 60p" are pictures. */
const MINUTES: readonly Reading[] = [
  reading(
    '(?<=(?<![\\p{L}\\p{N}.,/]|(?:K|HD|quay|video|phim)\\s?@?)(?:\\d{1,2}|1[0258]0))(?-i:p)(?![\\p{L}\\p{N}])',
    () => ` ${WORDS.minute}`,
  ),
  // "99k/60p"
  reading(
    '(?<=(?:(?<!\\p{N})\\d\\d(?:phút|p)|\\d\\dk|\\dtr\\d?|đ|°C)/\\d{1,3})(?-i:p)(?![\\p{L}\\p{N}])',
    () => ` ${WORDS.minute}`,
  ),
  reading(`(?<=(?<![\\p{N}.,])\\d{1,2})[-–](?=\\d{1,2}['’′](?![\\p{N}'’]))`, () => ` ${WORDS.to} `),
]

/** The text with the word for its minutes in short, and between two of them. */
export const sayMinutes = (text: string) => readAloud(text, MINUTES)

/** Everything that the switch for times turns on and off. */
export const TIME_READINGS: readonly Reading[] = [
  reading(`${CLOCK_START}${HOUR}:${SIXTY}:${SIXTY}${SPLIT_SECONDS}${CLOCK_END}`, (match) => {
    const [, hour = '', minutes = '', seconds = '', split] = match
    if (Number(hour) > 23 || !isClockTime(match)) return undefined
    return sayToTheSecond(hour, minutes, seconds, split)
  }),
  // A lap of "1:32.456", a race of "4:19.48"
  reading(
    `${CLOCK_START}([0-5]?\\d):${SIXTY}\\.(\\d{2,3})${CLOCK_END}`,
    ([, minutes = '', seconds = '', split]) => sayToTheSecond(undefined, minutes, seconds, split),
  ),
  // Results in sport: "2h05'30''".
  reading(
    `${WORD_START}(?:${HOUR}h)?([0-5]?\\d)${MINUTE_MARK}([0-5]?\\d)${SECOND_MARK}`,
    ([, hour, minutes = '', seconds = '']) => sayToTheSecond(hour, minutes, seconds),
  ),
  // A sprint of '9"58'
  reading(
    `${WORD_START}([0-5]?\\d)${SECOND_MARK}(\\d\\d)${WORD_END}`,
    ([, seconds = '', hundredths]) => `${count(seconds, WORDS.second)} ${readIntegerVi(hundredths)}`,
  ),
  reading(
    `${CLOCK_START}${HOUR}(?::${SIXTY})?(?:([ap])m|\\s(?-i:([AP])M))${WORD_END}`,
    ([, hour = '', minutes = '0', glued, apart = glued]) =>
      Number(hour) > 24 ? undefined : `${sayClock(hour, minutes)}${partOfDay(Number(hour), apart)}`,
  ),
  reading(`${CLOCK_START}${HOUR}:${SIXTY}${CLOCK_END}`, (match) => {
    const [, hour = '', minutes = ''] = match
    return Number(hour) > 23 || !isClockTime(match) ? undefined : sayClock(hour, minutes)
  }),
  // "8h30 phút" says its minutes twice.
  reading(`${WORD_START}${HOUR}[hg]([0-5]?\\d)(?:\\s{0,2}(?:phút|p)${WORD_END}|'|${WORD_END})`, (match) => {
    const [, hour = '', minutes = ''] = match
    return Number(hour) > 24 ? undefined : sayClock(hour, minutes)
  }),
  // "24/24h" is a ratio.
  reading(`(?<!\\d/)${WORD_START}${HOUR}h${WORD_END}`, ([, hour = '']) =>
    Number(hour) > 24 ? undefined : count(hour, WORDS.hour),
  ),
  // "3g chiều"; elsewhere "3g" is a weight.
  reading(`${WORD_START}${HOUR}g(?=\\s(?:sáng|trưa|chiều|tối|đêm)(?!\\p{L}))`, ([, hour = '']) =>
    Number(hour) > 24 ? undefined : count(hour, WORDS.hour),
  ),
  reading(`${WORD_START}(\\d{1,3})${MINUTE_MARK}(?![\\p{L}\\p{N}'"])`, (match) => {
    const [, minutes = ''] = match
    const before = textBefore(match, 80)
    if (OPEN_QUOTE_BEFORE.test(before)) return undefined
    if (isMinuteOfMatch(before)) return `${WORDS.minute} ${readIntegerVi(minutes)}`
    return /phút\s$/iu.test(before) ? readIntegerVi(minutes) : count(minutes, WORDS.minute)
  }),
]

function sayToTheSecond(hour: string | undefined, minutes: string, seconds: string, split?: string): string {
  const words = hour === undefined ? [] : [count(hour, WORDS.hour)]
  if (Number(minutes) > 0 || Number(seconds) > 0) words.push(count(minutes, WORDS.minute))
  if (split) words.push(`${readDecimalVi(seconds, split)} ${WORDS.second}`)
  else if (Number(seconds) > 0) words.push(count(seconds, WORDS.second))
  return words.join(' ')
}

/** What follows "8:00 PM"; nothing when the hour tells it itself. */
function partOfDay(hour: number, half = ''): string {
  if (hour > 12) return ''
  if (/a/i.test(half)) return hour === 12 ? ' đêm' : ' sáng'
  if (hour === 12) return ' trưa'
  return hour < 6 ? ' chiều' : ' tối'
}

function sayClock(hour: string, minutes: string): string {
  const hours = count(hour, WORDS.hour)
  return Number(minutes) === 0 ? hours : `${hours} ${count(minutes, WORDS.minute)}`
}

/** The text with its clock times in words. */
export function applyVietnameseTime(text: unknown): string {
  return readAloud(String(text ?? ''), TIME_READINGS)
}
