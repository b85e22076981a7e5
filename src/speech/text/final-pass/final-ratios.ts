import { BLANKS, GAP, type Reading, reading, WORD_END, WORD_START } from '../reading.ts'
import { readFractionWordsNorm } from '../sweep-numbers.ts'
import { DIGITS_VI, WORDS } from '../word-list.ts'
import { LEFT, RIGHT, sayCount } from './final-forms.ts'

const sayRatio = (first: string | undefined, second: string | undefined) =>
  `${sayCount(first)} ${WORDS.ratio} ${sayCount(second)}`

const afterWords = (words: string, digits: string) =>
  reading(
    `${WORD_START}((?:${words})${BLANKS})(\\d{1,${digits}})${GAP}/${GAP}(\\d{1,${digits}})${RIGHT}`,
    ([, context, first, second]) => `${context}${sayRatio(first, second)}`,
  )

export const FINAL_RATIOS: readonly Reading[] = [
  afterWords(`t[ỉỷ]${BLANKS}số|t[ỉỷ]${BLANKS}lệ|đạt|chấm`, '3'),
  reading(`${LEFT}(\\d{1,3})${GAP}/${GAP}(\\d{1,3})(?=${GAP}điểm${WORD_END})`, ([, first, second]) =>
    sayRatio(first, second),
  ),
  afterWords('phần|cổng|tập|câu|bài|trang|số|ngõ|ngách|hẻm|kiệt', '4'),
  reading(`${LEFT}([1-9]\\d{0,5})/${GAP}([1-9]\\d{0,4})${RIGHT}`, ([, above = '', below = '']) => {
    const [a, b] = [Number(above), Number(below)]
    const isFraction = a !== b && b >= 2 && b <= 10_000 && (a < b || (a <= 99 && b <= 20))
    return isFraction ? readFractionWordsNorm(above, below) : sayRatio(above, below)
  }),
]

/** A height such as "1m75", a weight such as "3kg2", a bottle of "1l5". */
export const FINAL_LENGTHS: readonly Reading[] = [
  reading(`${LEFT}([1-9])${GAP}m${GAP}(\\d{1,2})${RIGHT}`, ([, metres, rest = '']) => {
    const length = `${sayCount(metres)} ${WORDS.metre}`
    if (rest === '00') return length
    return /^0\d/.test(rest)
      ? `${length} ${WORDS.noTens} ${DIGITS_VI[Number(rest)]}`
      : `${length} ${sayCount(rest)}`
  }),
  reading(
    `${LEFT}(\\d{1,3})(kg|l)(\\d)${RIGHT}`,
    ([, amount, unit = '', rest]) =>
      `${sayCount(amount)} ${/l/i.test(unit) ? 'lít' : 'ki lô'} ${sayCount(rest)}`,
  ),
]
