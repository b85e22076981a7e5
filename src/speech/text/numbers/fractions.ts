import {
  ADDRESS_BEFORE,
  COUNTED_AFTER,
  PEOPLE_AT_LARGE_AFTER,
  RATIO_TREN_BEFORE_RE,
  SCORE_AFTER_RE,
} from '../context-words.ts'
import { GAP, type Reading, readAloud, reading, textAfter, textBefore, WORD_END } from '../reading.ts'
import { readIntegerVi } from '../rule-numbers.ts'
import { WORDS } from '../word-list.ts'

const ALONE_START = '(?<![\\p{L}\\p{N}/])'
const ALONE_END = '(?![\\p{L}\\p{N}/])'
/** Up to here "2/3 đại biểu" is a part; "451/460 đại biểu" counts heads. */
const LARGEST_SPOKEN_PART = 10

/** "312/538 phiếu" is no part of anything: above this nobody says "phần". */
const LARGEST_NUMERATOR = 99

const sayPart = (above: string, below: string) =>
  `${readIntegerVi(above)} ${WORDS.part} ${Number(below) === 4 ? WORDS.four : readIntegerVi(below)}`
const sayRatio = (first: string, second: string) => `${first} ${WORDS.ratio} ${second}`

function isRatio(match: RegExpExecArray, numerator: number, denominator: number): boolean {
  const before = textBefore(match, 28)
  const after = textAfter(match, 24)
  return (
    numerator === denominator ||
    numerator > LARGEST_NUMERATOR ||
    RATIO_TREN_BEFORE_RE.test(before) ||
    ADDRESS_BEFORE.test(before) ||
    (SCORE_AFTER_RE.test(after) && !(numerator < denominator && PEOPLE_AT_LARGE_AFTER.test(after))) ||
    (denominator > LARGEST_SPOKEN_PART && COUNTED_AFTER.test(after))
  )
}

/** Everything that the switch for fractions turns on and off. */
export const FRACTION_READINGS: readonly Reading[] = [
  reading(`${ALONE_START}24${GAP}/${GAP}(7|24)(?:(h)${WORD_END}|${ALONE_END})`, ([, second, hours]) => {
    const ratio = sayRatio(readIntegerVi(24), readIntegerVi(second))
    return hours ? `${ratio} ${WORDS.hour}` : ratio
  }),
  // "½", also in "1½".
  reading('(?<![\\p{L}\\p{N}])(\\d{1,4})?([¼-¾⅐-⅞])', ([, whole, sign = '']) => {
    const [above = '', below = ''] = sign.normalize('NFKC').split('⁄')
    const part = sayPart(above, below)
    return whole ? `${readIntegerVi(whole)} và ${part}` : part
  }),
  reading(
    `(?<![\\p{L}\\p{N}/.\\-])(-)?(\\d{1,6})${GAP}/${GAP}(\\d{1,6})(?![\\p{L}\\p{N}/]|[.\\-]\\d)`,
    (match) => {
      const [, sign, above = '', below = ''] = match
      const denominator = Number(below)
      if (denominator === 0) return undefined
      const minus = sign ? `${WORDS.minus} ` : ''
      return isRatio(match, Number(above), denominator)
        ? minus + sayRatio(readIntegerVi(above), readIntegerVi(below))
        : minus + sayPart(above, below)
    },
  ),
]

/** The text with its fractions and ratios in words. */
export function applyVietnameseFractions(text: unknown): string {
  return readAloud(String(text ?? ''), FRACTION_READINGS)
}
