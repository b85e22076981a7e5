import { CLOCK_BEFORE, NO_CLOCK_BEFORE } from './context-words.ts'
import { type Reading, readAloud, reading, textBefore, WORD_END, WORD_START } from './reading.ts'
import { readIntegerVi } from './rule-numbers.ts'
import { WORDS } from './word-list.ts'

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

/** Everything that the switch for times turns on and off. */
export const TIME_READINGS: readonly Reading[] = [
  reading(`${CLOCK_START}${HOUR}:${SIXTY}:${SIXTY}${CLOCK_END}`, (match) => {
    const [, hour = '', minutes = '', seconds = ''] = match
    if (Number(hour) > 23 || !isClockTime(match)) return undefined
    const words = [count(hour, WORDS.hour)]
    if (Number(minutes) > 0 || Number(seconds) > 0) words.push(count(minutes, WORDS.minute))
    if (Number(seconds) > 0) words.push(count(seconds, WORDS.second))
    return words.join(' ')
  }),
  reading(`${CLOCK_START}${HOUR}:${SIXTY}${CLOCK_END}`, (match) => {
    const [, hour = '', minutes = ''] = match
    return Number(hour) > 23 || !isClockTime(match) ? undefined : sayClock(hour, minutes)
  }),
  // "8h30 phút" says its minutes twice.
  reading(`${WORD_START}${HOUR}[hg]([0-5]?\\d)(?:\\s{0,2}(?:phút|p)${WORD_END}|'|${WORD_END})`, (match) => {
    const [, hour = '', minutes = ''] = match
    return Number(hour) > 24 ? undefined : sayClock(hour, minutes)
  }),
  reading(`${WORD_START}${HOUR}h${WORD_END}`, ([, hour = '']) =>
    Number(hour) > 24 ? undefined : count(hour, WORDS.hour),
  ),
]

function sayClock(hour: string, minutes: string): string {
  const hours = count(hour, WORDS.hour)
  return Number(minutes) === 0 ? hours : `${hours} ${count(minutes, WORDS.minute)}`
}

/** The text with its clock times in words. */
export function applyVietnameseTime(text: unknown): string {
  return readAloud(String(text ?? ''), TIME_READINGS)
}
