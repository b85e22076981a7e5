import type { PronunciationRules } from '../../../shared/index.ts'
import { type Reading, readAloud } from '../reading.ts'
import { FINAL_DATES } from './final-dates.ts'
import { FINAL_LENGTHS, FINAL_RATIOS } from './final-ratios.ts'
import { DECIMAL_NUMBERS, GROUPED_NUMBERS, REMAINING_DIGITS, SIGNS } from './final-signs.ts'
import { FINAL_TIMES } from './final-times.ts'

/** The order keeps a longer form whole: dates before times, those before ratios, and every form before bare digits. */
const STEPS: readonly (readonly [keyof PronunciationRules | undefined, readonly Reading[]])[] = [
  ['date', FINAL_DATES],
  ['time', FINAL_TIMES],
  ['fraction', FINAL_RATIOS],
  ['units', FINAL_LENGTHS],
  [undefined, SIGNS],
  [undefined, GROUPED_NUMBERS],
  ['decimal', DECIMAL_NUMBERS],
  [undefined, REMAINING_DIGITS],
]

/** The text with all digits that are left in words. A text without digits comes back as it is. */
export function normalizeVietnameseNumbersAndSymbolsForTts(
  text: unknown,
  rules?: Partial<PronunciationRules>,
): string {
  const written = String(text ?? '')
  if (!/\d/.test(written)) return written
  return STEPS.filter(([rule]) => rule === undefined || rules?.[rule] !== false)
    .reduce((read, [, readings]) => readAloud(read, readings), written)
    .replace(/[ \t\f\v]{2,}/g, ' ')
}
