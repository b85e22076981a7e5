import { textPattern, WORD_END, WORD_START } from '../reading.ts'

/** A written word or form and what is said for it. Rows run in their order; later ones see earlier readings. */
export interface LexiconRow {
  find: RegExp
  spoken: string
  /** Small letters that every match holds. Most rows find nothing, and this tells so at once. */
  mark: string
}

type LetterCase = 'any' | 'exact'

/** Finds a key as a whole word. A key is a small pattern: "links?" stands for one link and for many. */
export function lexiconKeyRegex(key: string, letterCase: LetterCase = 'any'): RegExp {
  return textPattern(`${WORD_START}(?:${key})${WORD_END}`, letterCase === 'any' ? 'giu' : 'gu')
}

/** The plain letters that a pattern begins with. */
const markOf = (pattern: string) =>
  pattern.includes('|') ? '' : (/^[\p{L}\d&]+(?![?{])/u.exec(pattern)?.[0].toLowerCase() ?? '')

/** A word in any letter case. */
export const anyCase = (key: string, spoken: string): LexiconRow => ({
  find: lexiconKeyRegex(key),
  spoken,
  mark: markOf(key),
})

/** Initials and names that count only as they are written here. */
export const capitals = (key: string, spoken: string): LexiconRow => ({
  find: lexiconKeyRegex(key, 'exact'),
  spoken,
  mark: markOf(key),
})

/** A form with dots, blanks or signs in it; `end` tells what may not follow. */
export const form = (pattern: string, spoken: string, end = WORD_END): LexiconRow => ({
  find: textPattern(`${WORD_START}(?:${pattern})${end}`, 'gu'),
  spoken,
  mark: markOf(pattern),
})

/** A pattern that says itself where it begins and ends, in any letter case. */
export const named = (pattern: string, spoken: string): LexiconRow => ({
  find: textPattern(pattern, 'giu'),
  spoken,
  mark: '',
})

/** The text with the readings of all rows. */
export function readRows(text: string, rows: readonly LexiconRow[]): string {
  let read = text
  let small = text.toLowerCase()
  for (const { find, spoken, mark } of rows) {
    if (!small.includes(mark)) continue
    const next = read.replace(find, spoken)
    if (next === read) continue
    read = next
    small = next.toLowerCase()
  }
  return read
}
