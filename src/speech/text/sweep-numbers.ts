import { DIGITS_VI, SCALE_UNITS, SCALES_VI, WORDS } from './word-list.ts'

/*
 * The numbers that are left when all rules have run: codes, years, counts. A leading zero or great length makes a
 * number a code, which is read digit by digit.
 */

export interface ReadingOptions {
  /** Leading zeros say nothing, in place of making the number a code. */
  stripLeadingZero?: boolean
  /** Also numbers of eleven or more digits are read as one number. */
  forceCardinal?: boolean
}

const AS_NUMBER: ReadingOptions = { stripLeadingZero: true, forceCardinal: true }
const FEWEST_CODE_DIGITS = 11
const MOST_BILLIONS = 3

const joinWords = (words: readonly string[]) => words.join(' ').replace(/\s+/g, ' ').trim()

/** Every digit as its word; other characters stay. */
export function readDigitsIndividually(value: unknown): string {
  return joinWords(
    [...String(value ?? '')].map((char) => (/\d/.test(char) ? DIGITS_VI[Number(char)]! : char)),
  )
}

/** The words of one group of three digits, nothing for zero. */
export function readThreeDigitsNorm(value: unknown, padHundreds: boolean): string {
  const number = Math.min(999, Math.max(0, Math.trunc(Number(value) || 0)))
  if (number === 0) return ''
  const hundreds = Math.floor(number / 100)
  const tens = Math.floor(number / 10) % 10
  const units = number % 10
  const words: string[] = []
  if (hundreds > 0 || padHundreds) words.push(DIGITS_VI[hundreds]!, WORDS.hundred)
  if (tens === 0 && units > 0 && words.length > 0) words.push(WORDS.noTens)
  if (tens === 1) words.push(WORDS.ten)
  if (tens > 1) words.push(DIGITS_VI[tens]!, WORDS.tens)
  if (units === 5 && tens > 0) words.push(WORDS.five)
  else if (units === 1 && tens > 1) words.push(WORDS.oneAfterTens)
  else if (units > 0) words.push(DIGITS_VI[units]!)
  return words.join(' ')
}

/** The words of a whole number; a text that is none comes back unchanged. */
export function integerToVietnameseWords(value: unknown, options: ReadingOptions = {}): string {
  const written = String(value ?? '')
  const digits = written.replace(/[\s._,]/g, '')
  if (!/^\d+$/.test(digits)) return written
  if (!options.stripLeadingZero && /^0\d/.test(digits)) return readDigitsIndividually(digits)
  const number = digits.replace(/^0+(?=\d)/, '')
  if (number === '0') return DIGITS_VI[0]
  if (!options.forceCardinal && number.length >= FEWEST_CODE_DIGITS) return readDigitsIndividually(digits)
  return readGroups(number)
}

function readGroups(digits: string): string {
  const length = Math.ceil(digits.length / 3)
  const padded = digits.padStart(length * 3, '0')
  const groups = Array.from({ length }, (_, index) => Number(padded.slice(index * 3, index * 3 + 3)))
  const words: string[] = []
  groups.forEach((group, index) => {
    if (group === 0) return
    words.push(readThreeDigitsNorm(group, words.length > 0), scaleOf(groups, index))
  })
  return joinWords(words)
}

function scaleOf(groups: readonly number[], index: number): string {
  const position = groups.length - 1 - index
  const unit = SCALE_UNITS[position % 3]!
  const billions = Array(Math.min(MOST_BILLIONS, Math.floor(position / 3))).fill(SCALE_UNITS[3])
  // "Hai nghìn tỷ": the billions belong to the last group before them that says anything.
  const spokenLater = groups.slice(index + 1, index + 1 + (position % 3)).some((group) => group > 0)
  return [unit, ...(spokenLater ? [] : billions)].join(' ')
}

/** The words of a decimal number. */
export function decimalToVietnameseWords(integerPart: string, fractionDigits?: string): string {
  const integer = integerToVietnameseWords(integerPart, AS_NUMBER)
  const fraction = String(fractionDigits ?? '').trim()
  if (!/^\d+$/.test(fraction)) return integer
  const words = /^[1-9]\d$/.test(fraction)
    ? integerToVietnameseWords(fraction)
    : readDigitsIndividually(fraction)
  return `${integer} ${WORDS.point} ${words}`
}

/** The words of a number with any separators; other texts come back trimmed. */
export function numericTokenToVietnameseWords(token: unknown): string {
  const text = String(token ?? '').trim()
  if (/^\d+$/.test(text)) return integerToVietnameseWords(text)
  const grouped = /^(\d{1,3}(?:\.\d{3})+),(\d+)$/.exec(text)
  if (grouped) return decimalToVietnameseWords(grouped[1]!, grouped[2])
  if (/^\d{1,3}(?:(?:\.\d{3}){2,}|(?:,\d{3}){2,})$/.test(text))
    return integerToVietnameseWords(text, AS_NUMBER)
  const [, before, separator, after] = /^(\d+)([.,])(\d+)$/.exec(text) ?? []
  if (!before || !after) return text
  const thousands =
    after.length === 3 &&
    before !== '0' &&
    (separator === '.' ? before.length <= 3 : after === '000' || before.length >= 2)
  return thousands
    ? integerToVietnameseWords(before + after, AS_NUMBER)
    : decimalToVietnameseWords(before, after)
}

/** Whether a month has such a day; every February may have 29. */
export function isValidCalendarDayMonth(day: number, month: number): boolean {
  const days = [31, 29, 31, 30, 31, 30, 31, 31, 30, 31, 30, 31][month - 1]
  return days !== undefined && day >= 1 && day <= days
}

/** The words of a month; the fourth has a name of its own. */
export function readMonthWordNorm(month: string): string {
  const number = Number.parseInt(month, 10)
  return number === 4 ? WORDS.four : integerToVietnameseWords(number)
}

/** The words of a fraction. */
export function readFractionWordsNorm(numerator: string, denominator: string): string {
  const above = Number.parseInt(numerator, 10)
  const below = Number.parseInt(denominator, 10)
  const belowWords =
    above <= 9 && below === 4
      ? WORDS.four
      : above <= 9 && below === 1000
        ? SCALES_VI[1]
        : integerToVietnameseWords(below)
  return `${integerToVietnameseWords(above)} ${WORDS.part} ${belowWords}`
}

/** The words of a year. */
export const readYearWordsNorm = (year: string | number) => integerToVietnameseWords(year, AS_NUMBER)

/** The words of a day of the month. */
export const readDayWordsNorm = (day: string | number) =>
  integerToVietnameseWords(day, { stripLeadingZero: true })
