import { DEFAULT_PRONUNCIATION_ENTRIES, type PronunciationRules } from '../../shared/index.ts'
import { isAllCapsVietnameseSentence, isTechnologyNearby } from './dictionary/all-caps.ts'
import { normalizeVietnameseNumbersAndSymbolsForTts } from './final-pass/final-pass.ts'
import { readLateCurrencies, readLateUnits, readResolutions } from './numbers/late-amounts.ts'
import { ABBREVIATIONS } from './words/abbreviations.ts'
import { INITIALS } from './words/initials.ts'
import { form, lexiconKeyRegex, readRows } from './words/lexicon-row.ts'
import { FILE_EXTENSIONS, LOANWORDS, PRODUCT_NAMES, TECHNICAL_TERMS } from './words/loanwords.ts'
import { dropRepeatedNames } from './words/repeated-names.ts'
import { readWebAddresses } from './words/web-addresses.ts'

export interface LexiconOptions {
  /** Whether the narration came in capital letters; found out from the text when absent. */
  isAllCapsInput?: boolean
  /** Set when the user has switched the reading of "AI" off. */
  disableBuiltInAiRule?: boolean
}

const AI = DEFAULT_PRONUNCIATION_ENTRIES[0]!.to
const AI_RE = lexiconKeyRegex('AI', 'exact')
const DOTTED_AI = [form('A\\s{0,3}\\.\\s{0,3}I\\.?', AI)]

function readAi(text: string, isAllCaps: boolean): string {
  const read = text.replace(AI_RE, (written, index: number) =>
    // In capitals "AI" is also the word for "who".
    isAllCaps && !isTechnologyNearby(text, index, written.length) ? 'ai' : AI,
  )
  return readRows(read, DOTTED_AI)
}

/** The text with names, foreign words and abbreviations as a Vietnamese voice can say them, and all digits in words. */
export function applyVietnamesePronunciationRules(
  text: unknown,
  rules?: PronunciationRules,
  options: LexiconOptions = {},
): string {
  let read = readRows(readWebAddresses(dropRepeatedNames(String(text ?? ''))), PRODUCT_NAMES)
  if (!options.disableBuiltInAiRule)
    read = readAi(read, options.isAllCapsInput ?? isAllCapsVietnameseSentence(read))
  read = readRows(read, [...TECHNICAL_TERMS, ...LOANWORDS, ...FILE_EXTENSIONS, ...INITIALS, ...ABBREVIATIONS])
  if (rules?.units !== false) read = readLateUnits(read)
  read = readResolutions(read)
  if (rules?.currency !== false) read = readLateCurrencies(read)
  return normalizeVietnameseNumbersAndSymbolsForTts(read, rules)
}
