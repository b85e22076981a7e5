import {
  ADDRESS_BEFORE,
  COUNTED_AFTER,
  PEOPLE_AT_LARGE_AFTER,
  RATIO_TREN_BEFORE_RE,
  SCORE_AFTER_RE,
} from './context-words.ts'
import { GAP, type Reading, readAloud, reading, textAfter, textBefore } from './reading.ts'
import { readIntegerVi } from './rule-numbers.ts'
import { WORDS } from './word-list.ts'

const ALONE_START = '(?<![\\p{L}\\p{N}/])'
const ALONE_END = '(?![\\p{L}\\p{N}/])'
/** Up to here "2/3 đại biểu" is a part; "451/460 đại biểu" counts heads. */
const LARGEST_SPOKEN_PART = 10

const sayRatio = (first: string, second: string) => `${first} ${WORDS.ratio} ${second}`

function isRatio(match: RegExpExecArray, numerator: number, denominator: number): boolean {
  const before = textBefore(match, 28)
  const after = textAfter(match, 24)
  return (
    numerator === denominator ||
    RATIO_TREN_BEFORE_RE.test(before) ||
    ADDRESS_BEFORE.test(before) ||
    (SCORE_AFTER_RE.test(after) && !(numerator < denominator && PEOPLE_AT_LARGE_AFTER.test(after))) ||
    (denominator > LARGEST_SPOKEN_PART && COUNTED_AFTER.test(after))
  )
}

/** Everything that the switch for fractions turns on and off. */
export const FRACTION_READINGS: readonly Reading[] = [
  reading(`${ALONE_START}24${GAP}/${GAP}(7|24)${ALONE_END}`, ([, second]) =>
    sayRatio(readIntegerVi(24), readIntegerVi(second)),
  ),
  reading(
    `(?<![\\p{L}\\p{N}/.\\-])(-)?(\\d{1,6})${GAP}/${GAP}(\\d{1,6})(?![\\p{L}\\p{N}/]|[.\\-]\\d)`,
    (match) => {
      const [, sign, above = '', below = ''] = match
      const denominator = Number(below)
      if (denominator === 0) return undefined
      const numerator = `${sign ? `${WORDS.minus} ` : ''}${readIntegerVi(above)}`
      if (isRatio(match, Number(above), denominator)) return sayRatio(numerator, readIntegerVi(below))
      return `${numerator} ${WORDS.part} ${denominator === 4 ? WORDS.four : readIntegerVi(below)}`
    },
  ),
]

/** The text with its fractions and ratios in words. */
export function applyVietnameseFractions(text: unknown): string {
  return readAloud(String(text ?? ''), FRACTION_READINGS)
}
