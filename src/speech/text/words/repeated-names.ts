import { readAloud, reading, textBefore } from '../reading.ts'
import { ABBREVIATIONS } from './abbreviations.ts'
import { INITIALS } from './initials.ts'
import { readRows } from './lexicon-row.ts'

const spellOut = (text: string) => readRows(text, [...INITIALS, ...ABBREVIATIONS])
/** Without marks above and below the letters: "Uỷ ban" and "Ủy ban" are one. */
const plain = (text: string) => text.normalize('NFD').replace(/\p{M}/gu, '').toLowerCase().trim()

const BRACKETS = reading('\\s{0,2}\\(([^()\\d]{2,60})\\)', (match) => {
  const [, written = ''] = match
  const before = textBefore(match, 80)
  const [name, nameBefore] = [plain(spellOut(written)), plain(spellOut(before))]
  const isAbbreviated = name !== plain(written) || !plain(before).endsWith(name)
  return isAbbreviated && ` ${nameBefore}`.endsWith(` ${name}`) ? '' : undefined
})

/** The text without brackets that only repeat a name: "Ủy ban nhân dân (UBND)". */
export const dropRepeatedNames = (text: string) => readAloud(text, [BRACKETS])
