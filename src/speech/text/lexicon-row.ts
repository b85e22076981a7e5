import { WORD_END, WORD_START } from './reading.ts'

/** A written word or form and what is said for it. Rows run in their order; later ones see earlier readings. */
export interface LexiconRow {
  find: RegExp
  spoken: string
}

export type LetterCase = 'any' | 'exact'

/** Finds a key as a whole word. A key is a small pattern: "links?" stands for one link and for many. */
export function lexiconKeyRegex(key: string, letterCase: LetterCase = 'any'): RegExp {
  return new RegExp(`${WORD_START}(?:${key})${WORD_END}`, letterCase === 'any' ? 'giu' : 'gu')
}

/** A word in any letter case. */
export const anyCase = (key: string, spoken: string): LexiconRow => ({ find: lexiconKeyRegex(key), spoken })

/** Initials and names that count only as they are written here. */
export const capitals = (key: string, spoken: string): LexiconRow => ({
  find: lexiconKeyRegex(key, 'exact'),
  spoken,
})

/** A form with dots, blanks or signs in it; `end` tells what may not follow. */
export const form = (pattern: string, spoken: string, end = WORD_END): LexiconRow => ({
  find: new RegExp(`${WORD_START}(?:${pattern})${end}`, 'gu'),
  spoken,
})

/** The text with the readings of all rows. */
export function readRows(text: string, rows: readonly LexiconRow[]): string {
  return rows.reduce((read, { find, spoken }) => read.replace(find, spoken), text)
}
