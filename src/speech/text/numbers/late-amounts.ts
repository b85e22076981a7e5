import { GAP, type Reading, readAloud, reading, textPattern, WORD_END, WORD_START } from '../reading.ts'
import { WORDS } from '../word-list.ts'
import { UNITS } from './unit-table.ts'
import { isNameBegun, unitName, unitPattern } from './units.ts'

/*
 * What hangs on a number that is still written in digits: units, picture sizes and currencies that the rules have
 * left.
 */

const LEXICON_NUMBER_TOKEN = '(\\d{1,3}(?:\\.\\d{3}){1,12}(?:,\\d{1,18})?|\\d{1,18}(?:[.,]\\d{1,18})?)'
const NUMBER = `(?<![\\p{N}]|\\d[.,])${LEXICON_NUMBER_TOKEN}${GAP}`

const LATE_UNITS: readonly Reading[] = [
  reading(`(?<=\\d)${GAP}(${unitPattern(UNITS)})${WORD_END}`, (match) => {
    const [, written = ''] = match
    const name = isNameBegun(match, written) ? undefined : unitName(written, true)
    return name && ` ${name}`
  }),
  reading(`(?<=\\d)${GAP}%`, () => ' phần trăm'),
]

/** The text with the units after its digits in words. */
export const readLateUnits = (text: string) => readAloud(text, LATE_UNITS)

const PICTURE_WORDS =
  'độ\\s{1,3}phân\\s{1,3}giải|màn\\s{1,3}hình|video|vi đê ô|chất\\s{1,3}lượng|quay|xuất|render|ren\\s{1,3}đơ|chuẩn|nét'

const RESOLUTIONS: readonly Reading[] = [
  reading(`((?:${PICTURE_WORDS})\\s{1,3}\\d{1,6})${GAP}k${WORD_END}`, ([, size]) => `${size} ca`),
  reading(`(?<![\\p{L}\\p{N}_.,])([248])${GAP}k${WORD_END}`, ([, size]) => `${size} ca`),
]

/** The text with the "k" of picture sizes as a letter; other numbers keep theirs. */
export const readResolutions = (text: string) => readAloud(text, RESOLUTIONS)

const exact = (pattern: string, spoken: string): Reading => ({
  find: textPattern(pattern, 'gu'),
  say: ([, number]) => (number ? `${number} ${spoken}` : spoken),
})

const LATE_CURRENCIES: readonly Reading[] = [
  exact(`${WORD_START}VNĐ${WORD_END}`, WORDS.dong),
  exact(`${NUMBER}KRW${WORD_END}`, 'uôn Hàn Quốc'),
  exact(`${WORD_START}${LEXICON_NUMBER_TOKEN}${GAP}đ${WORD_END}`, WORDS.dong),
  exact(`${WORD_START}U\\.?S\\.?D${WORD_END}`, 'đô la Mỹ'),
  exact(`(?<![\\d_])${LEXICON_NUMBER_TOKEN}${GAP}₫`, WORDS.dong),
  exact(`${NUMBER}JPY${WORD_END}`, 'yên Nhật'),
  exact(`${WORD_START}VND${WORD_END}`, WORDS.dong),
  exact(`${NUMBER}\\$`, 'đô la'),
  exact(`${NUMBER}(?:CNY|RMB)${WORD_END}`, 'nhân dân tệ'),
  exact(`€${GAP}${LEXICON_NUMBER_TOKEN}`, 'ơ rô'),
  exact(`${NUMBER}GBP${WORD_END}`, 'bảng Anh'),
  exact(`\\$${GAP}${LEXICON_NUMBER_TOKEN}`, 'đô la'),
  exact(`${NUMBER}EUR${WORD_END}`, 'ơ rô'),
  exact(`${WORD_START}EUR${WORD_END}`, 'ơ rô'),
]

/** The text with the currencies beside its digits in words. */
export const readLateCurrencies = (text: string) => readAloud(text, LATE_CURRENCIES)
