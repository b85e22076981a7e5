import { GAP, type Reading, readAloud, reading, textAfter, textPattern } from '../reading.ts'
import { isThousands, readDecimalVi, readIntegerVi } from '../rule-numbers.ts'
import { WORDS } from '../word-list.ts'

/** A minus sign glued to a letter or digit is a hyphen; the number behind it is read without it. */
const START = '(?:(?<![\\p{L}\\p{N}.,])(-)|(?<![\\p{L}\\p{N}.,]))'
const END = '(?![\\p{L}\\p{N}]|[.,]\\d)'

/** Roads and fields are measured to the metre: "42,195 km". */
const MEASURED_AFTER = textPattern(`^${GAP}(?:km|ha|m|kg|tấn)(?![\\p{L}\\p{N}])`)

const signed = (sign: string | undefined, words: string) => (sign ? `${WORDS.minus} ${words}` : words)

/**
 * Everything that the switch for decimals turns on and off. Numbers with several groups come first, so that the
 * forms with one separator never take them apart.
 */
export const DECIMAL_READINGS: readonly Reading[] = [
  reading(
    `${START}(\\d{1,3}(?:,\\d{3}){1,12})\\.(\\d{1,40})${END}`,
    ([, sign, integer = '', fraction = '']) => readDecimalVi(integer, fraction, sign !== undefined),
  ),
  reading(`${START}(\\d{1,3}(?:,\\d{3}){2,12})${END}`, ([, sign, integer]) =>
    signed(sign, readIntegerVi(integer)),
  ),
  reading(
    `${START}(\\d{1,3}(?:\\.\\d{3}){1,12}),(\\d{1,40})${END}`,
    ([, sign, integer = '', fraction = '']) => readDecimalVi(integer, fraction, sign !== undefined),
  ),
  reading(`${START}(\\d{1,40}),(\\d{1,40})${END}`, (match) => {
    const [, sign, before = '', after = ''] = match
    const mayBeThousands = before.length >= 2 && !MEASURED_AFTER.test(textAfter(match, 6))
    const thousands = isThousands(before, after) && (after.endsWith('0') || mayBeThousands)
    return thousands
      ? signed(sign, readIntegerVi(before + after))
      : readDecimalVi(before, after, sign !== undefined)
  }),
  reading(
    `(?:(?<![\\p{L}\\p{N}.])(-)|(?<![\\p{L}\\p{N}.]))(\\d{1,40})\\.(\\d{1,40})(?![\\p{L}\\p{N}]|\\.\\d)`,
    // Dotted thousands are read together with the units.
    ([, sign, before = '', after = '']) =>
      isThousands(before, after) ? undefined : readDecimalVi(before, after, sign !== undefined),
  ),
]

/** The text with its decimal numbers in words. */
export function applyVietnameseDecimals(text: unknown): string {
  return readAloud(String(text ?? ''), DECIMAL_READINGS)
}
