import { readAloud, reading, textBefore } from '../reading.ts'
import { ABBREVIATIONS } from './abbreviations.ts'
import { INITIALS } from './initials.ts'
import { readRows } from './lexicon-row.ts'

const spellOut = (text: string) => readRows(text, [...INITIALS, ...ABBREVIATIONS])
/** Without marks above and below the letters: "Uỷ ban" and "Ủy ban" are one. */
const plain = (text: string) => text.normalize('NFD').replace(/\p{M}/gu, '').toLowerCase().trim()

/** "Bộ Y tế (BYT)": also an abbreviation that no list knows can be told by its letters. */
function areInitials(written: string, before: string): boolean {
  const words = before.trim().split(/[\s-]+/)
  const initials = words.slice(-written.length).map((word) => word.charAt(0))
  return /^\p{Lu}{2,8}$/u.test(written) && initials.join('').toUpperCase() === written
}

const BRACKETS = reading('\\s{0,2}\\(([^()\\d]{2,60})\\)', (match) => {
  const [, written = ''] = match
  const before = textBefore(match, 80)
  if (areInitials(written, before)) return ''
  const [name, nameBefore] = [plain(spellOut(written)), plain(spellOut(before))]
  const isAbbreviated = name !== plain(written) || !plain(before).endsWith(name)
  return isAbbreviated && ` ${nameBefore}`.endsWith(` ${name}`) ? '' : undefined
})

/** The text without brackets that only repeat a name: "Ủy ban nhân dân (UBND)". */
export const dropRepeatedNames = (text: string) => readAloud(text, [BRACKETS])
