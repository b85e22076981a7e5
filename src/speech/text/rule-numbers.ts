import { DIGITS_VI, SCALES_VI, WORDS } from './word-list.ts'

/*
 * Numbers of dates, times, money, decimals, fractions and units. The numbers that are left at the end are read a
 * little differently, see sweep-numbers.ts.
 */

/** Longer numbers have no names; their digits are read one by one. */
const MOST_DIGITS = 18

const digitWord = (digit: number) => DIGITS_VI[digit] ?? ''
const digitWords = (digits: string) => [...digits].map((digit) => digitWord(Number(digit))).join(' ')

/** The words of a number up to 999; in full form the hundreds are named even when there are none. */
export function readThreeDigitsVi(value: number | string, fullForm: boolean): string {
  const number = Number(value)
  if (!Number.isFinite(number) || number < 0 || number > 999) return ''
  const hundreds = Math.floor(number / 100)
  const tens = Math.floor(number / 10) % 10
  const units = Math.floor(number) % 10
  const words: string[] = []
  if (hundreds > 0 || fullForm) words.push(digitWord(hundreds), WORDS.hundred)
  if (tens === 0 && units > 0 && (hundreds > 0 || fullForm)) words.push(WORDS.noTens)
  if (tens === 1) words.push(WORDS.ten)
  if (tens > 1) words.push(digitWord(tens), WORDS.tens)
  if (units === 5 && tens > 0) words.push(WORDS.five)
  else if (units === 1 && tens > 1) words.push(WORDS.oneAfterTens)
  else if (units === 4 && tens > 1) words.push(WORDS.four)
  else if (units > 0) words.push(digitWord(units))
  return words.join(' ')
}

/** The words of a whole number, whatever separates its thousands; other texts come back trimmed. */
export function readIntegerVi(value: unknown): string {
  const written = String(value ?? '').trim()
  const digits = written.replace(/^[-+]/, '').replace(/[.,_\s]/g, '')
  if (!/^\d+$/.test(digits)) return written
  const number = digits.replace(/^0+/, '')
  if (number === '') return DIGITS_VI[0]
  const words = number.length > MOST_DIGITS ? digitWords(number) : readGroups(number)
  return written.startsWith('-') ? `${WORDS.minus} ${words}` : words
}

function readGroups(digits: string): string {
  const groups = digits.match(/\d{1,3}(?=(?:\d{3})*$)/g) ?? []
  return groups
    .flatMap((group, index) => {
      if (Number(group) === 0) return []
      return [readThreeDigitsVi(group, index > 0), SCALES_VI[groups.length - 1 - index] ?? '']
    })
    .filter((words) => words !== '')
    .join(' ')
}

/** The words of the digits after the decimal separator. */
export function readFractionDigitsVi(value: string): string {
  const digits = value.replace(/\D/g, '')
  return /^[1-9]\d$/.test(digits) ? readIntegerVi(digits) : digitWords(digits)
}

/** The words of a decimal number. */
export function readDecimalVi(integerPart: string, fractionalPart: string, negative = false): string {
  const integer = readIntegerVi(integerPart)
  const fraction = readFractionDigitsVi(fractionalPart)
  const words = fraction === '' ? integer : `${integer} ${WORDS.point} ${fraction}`
  return negative && !words.startsWith(`${WORDS.minus} `) ? `${WORDS.minus} ${words}` : words
}

const GROUPED_BY_COMMAS = /^\d{1,3}(?:,\d{3}){2,}$/
const GROUPED_BY_DOTS = /^\d{1,3}(?:\.\d{3}){2,}$/

/** The words of a number as written, after finding out which separator is the decimal one. */
export function readSmartNumberVi(written: string, options: { allowCommaThousand?: boolean } = {}): string {
  const trimmed = written.trim()
  const negative = trimmed.startsWith('-')
  const text = negative ? trimmed.slice(1).trim() : trimmed
  if (text === '') return ''
  const signed = (words: string) => (negative ? `${WORDS.minus} ${words}` : words)

  const comma = text.lastIndexOf(',')
  const dot = text.lastIndexOf('.')
  if (comma >= 0 && dot >= 0) {
    const decimal = Math.max(comma, dot)
    return readDecimalVi(text.slice(0, decimal), text.slice(decimal + 1), negative)
  }
  if ((comma < 0 && dot < 0) || GROUPED_BY_COMMAS.test(text) || GROUPED_BY_DOTS.test(text))
    return signed(readIntegerVi(text))

  const [before = '', after = ''] = text.split(/[.,]/)
  const thousands = isThousands(before, after) && (dot >= 0 || options.allowCommaThousand === true)
  return thousands ? signed(readIntegerVi(before + after)) : readDecimalVi(before, after, negative)
}

/** Whether "1.500" can be fifteen hundred; "0.500" and "1234.567" can't. */
export function isThousands(before: string, after: string): boolean {
  return before !== '0' && before.length >= 1 && before.length <= 3 && after.length === 3
}

/** The words of a month; the fourth has a name of its own. */
export function readMonthVi(month: string | number): string {
  const number = Number.parseInt(String(month), 10)
  return number === 4 ? WORDS.four : readIntegerVi(number)
}

/** The words of a year. */
export function readYearVi(year: string | number): string {
  return readIntegerVi(Number.parseInt(String(year), 10))
}
