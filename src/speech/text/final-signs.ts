import { SCORE_BEFORE } from './context-words.ts'
import { isRangeOfAmounts, LEFT, RIGHT, sayCount } from './final-forms.ts'
import { BLANKS, GAP, type Reading, reading, textBefore, WORD_END, WORD_START } from './reading.ts'
import { integerToVietnameseWords, numericTokenToVietnameseWords } from './sweep-numbers.ts'
import { WORDS } from './word-list.ts'

const NUMBER =
  '(\\d{1,3}(?:\\.\\d{3}){1,12}(?:,\\d{1,40})?|\\d{1,3}(?:,\\d{3}){2,12}|\\d{1,40}(?:[.,]\\d{1,40})?)'
const sayNumber = numericTokenToVietnameseWords

const LONGEST_SCORE = 3

/** Whether "2-1" is a score; "10-15" is a range unless a match is spoken of. */
function isScore(match: RegExpExecArray, first: string, second: string): boolean {
  if (!/^\d+$/.test(first + second) || Math.max(first.length, second.length) > LONGEST_SCORE) return false
  if (Number(first) >= Number(second)) return true
  return SCORE_BEFORE.test(textBefore(match, 40)) && !isRangeOfAmounts(match, first, second)
}

/** Signs between and before numbers. */
export const SIGNS: readonly Reading[] = [
  reading(
    `${LEFT}${NUMBER}${GAP}[x×*]${GAP}(\\d{1,18}(?:[.,]\\d{1,18})?)(?:${GAP}[x×*]${GAP}(\\d{1,18}(?:[.,]\\d{1,18})?))?${RIGHT}`,
    ([, ...numbers]) =>
      numbers
        .filter((number) => number !== undefined)
        .map(sayNumber)
        .join(` ${WORDS.times} `),
  ),
  // A line-up such as "4-3-3" and the numbers of a lottery are rows.
  reading(`${LEFT}\\d{1,3}(?:\\s?[-–]\\s?\\d{1,3}){2,9}${RIGHT}`, ([row]) =>
    row
      .split(/[-–]/)
      .map((number) => sayNumber(number))
      .join(/\s/.test(row) ? ', ' : ' '),
  ),
  reading(`${LEFT}${NUMBER}${GAP}[-–]${GAP}${NUMBER}${RIGHT}`, (match) => {
    const [, first = '', second = ''] = match
    const between = isScore(match, first, second) ? ' ' : ` ${WORDS.to} `
    return `${sayNumber(first)}${between}${sayNumber(second)}`
  }),
  reading(
    `(?<![\\p{L}\\p{N}_\\-–])[-−]${NUMBER}${RIGHT}`,
    ([, number]) => `${WORDS.minus} ${sayNumber(number)}`,
  ),
  reading(`(?<!\\p{L})\\+${GAP}${NUMBER}${RIGHT}`, ([, number]) => ` ${WORDS.plus} ${sayNumber(number)}`),
  reading(`(?:${WORD_START}(khoảng|chừng|tầm|gần|xấp xỉ)${BLANKS})?[~≈]${GAP}${NUMBER}${RIGHT}`, (match) => {
    const [, word = WORDS.about, number] = match
    return `${word} ${sayNumber(number)}`
  }),
  reading(
    `(?:${WORD_START}(hơn|trên)${BLANKS})?${LEFT}${NUMBER}\\+(?![\\p{L}\\p{N}])`,
    ([, word = WORDS.moreThan, number]) => {
      return `${word} ${sayNumber(number)}`
    },
  ),
  reading(
    `${WORD_START}(phiên bản${BLANKS})?v(\\d{1,9}(?:\\.\\d{1,9}){1,6})${WORD_END}`,
    ([, , numbers = '']) => {
      return `${WORDS.version} ${numbers.split('.').map(sayCount).join(` ${WORDS.dot} `)}`
    },
  ),
  reading(`${LEFT}(\\d{1,9})\\.(\\d{1,9})\\.(\\d{1,9})${RIGHT}`, ([, ...numbers]) => {
    if (numbers[1]?.length === 3 && numbers[2]?.length === 3) return undefined
    return numbers.map(sayCount).join(` ${WORDS.dot} `)
  }),
]

export const GROUPED_NUMBERS: readonly Reading[] = [
  reading(`${LEFT}\\d{1,3}(?:,\\d{3}){2,12}${RIGHT}`, ([number]) => sayNumber(number)),
]

export const DECIMAL_NUMBERS: readonly Reading[] = [
  reading(`${LEFT}\\d{1,3}(?:\\.\\d{3}){1,12}(?:,\\d{1,40})?${RIGHT}`, ([number]) => sayNumber(number)),
  reading(`${LEFT}\\d{1,40}[.,]\\d{1,40}${RIGHT}`, ([number]) => sayNumber(number)),
]

const TOKEN_START = 'vxkcusttok'

/** Every digit that is left; numbers inside placeholders are none of ours. */
export const REMAINING_DIGITS: readonly Reading[] = [
  reading(`(?<!\\d|${TOKEN_START})\\d+(?!\\d|z${WORD_END})`, (match) => {
    const [digits] = match
    const around = textBefore(match, 12) + match.input.slice(match.index, match.index + digits.length + 2)
    if (new RegExp(`${TOKEN_START}\\d+z`, 'i').test(around)) return undefined
    const words = integerToVietnameseWords(digits)
    const before = /\p{L}$/u.test(textBefore(match, 2)) ? ' ' : ''
    const after = /^\p{L}/u.test(
      match.input.slice(match.index + digits.length, match.index + digits.length + 2),
    )
    return `${before}${words}${after ? ' ' : ''}`
  }),
]
