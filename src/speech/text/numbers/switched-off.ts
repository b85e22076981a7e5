import type { PronunciationRules } from '../../../shared/index.ts'
import { FINAL_LENGTHS } from '../final-pass/final-ratios.ts'
import { GAP, type Reading, readAloud, reading, WORD_END } from '../reading.ts'
import { DATE_READINGS } from './dates.ts'
import { DECIMAL_READINGS } from './decimals.ts'
import { FRACTION_READINGS } from './fractions.ts'
import { MONEY_READINGS } from './money.ts'
import { TIME_READINGS } from './times.ts'
import { UNITS } from './unit-table.ts'
import { unitPattern } from './units.ts'

/*
 * A family of rules that is switched off leaves its texts exactly as typed. They are hidden, or later passes would
 * read them.
 */

const whole = (pattern: string) => reading(pattern, ([written]) => written)
const DATE_ALONE = ['(?<![\\p{L}\\p{N}/.\\-])', '(?![\\p{L}\\p{N}/.\\-])'] as const

const UNITS_BUT_METRES = UNITS.filter(({ written }) => !written.includes('m'))

const FORMS: Readonly<Record<Exclude<keyof PronunciationRules, 'custom'>, readonly Reading[]>> = {
  date: [
    ...DATE_READINGS,
    whole(`${DATE_ALONE[0]}\\d{1,2}[/.\\-]\\d{1,2}[/.\\-]\\d{4}${DATE_ALONE[1]}`),
    whole(`${DATE_ALONE[0]}\\d{4}[/.\\-]\\d{1,2}[/.\\-]\\d{1,2}${DATE_ALONE[1]}`),
  ],
  time: [
    ...TIME_READINGS,
    whole('(?<![\\p{L}\\p{N}:])\\d{1,2}(?::[0-5]\\d){1,2}(?![\\p{L}\\p{N}:])'),
    whole('(?<![\\p{L}\\p{N}/])\\d{1,2}(?:h|[hg][0-5]?\\d)(?![\\p{L}\\p{N}])'),
  ],
  currency: MONEY_READINGS,
  decimal: DECIMAL_READINGS,
  fraction: [
    ...FRACTION_READINGS,
    whole(`(?<![\\p{L}\\p{N}/.\\-])-?\\d{1,6}${GAP}/${GAP}\\d{1,6}(?![\\p{L}\\p{N}/.\\-])`),
  ],
  units: [
    ...FINAL_LENGTHS,
    whole(
      `(?<![\\p{L}\\p{N}]|\\d[.,])\\d{1,18}(?:[.,]\\d{1,18}){0,6}${GAP}(?:°${GAP}[cf]?|[%‰]|(?:${unitPattern(UNITS_BUT_METRES)}))(?![\\p{L}\\p{N}])`,
    ),
    whole(`°${GAP}[cf]${WORD_END}|[%‰]`),
    whole(`(?<!\\p{L})(?:${unitPattern(UNITS.filter((unit) => unit.standsAlone))})(?![\\p{L}\\p{N}])`),
  ],
}

/** The text with everything hidden that a family of rules would have read. */
export function hideFamily(text: string, family: keyof typeof FORMS, hide: (span: string) => string): string {
  return readAloud(
    text,
    FORMS[family].map(({ find, say }) => ({
      find,
      say: (match) => (say(match) === undefined ? undefined : hide(match[0])),
    })),
  )
}
