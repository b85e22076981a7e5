import type { PronunciationDictConfig, PronunciationRules } from '../../../shared/index.ts'

const READING_RULES: readonly (keyof PronunciationRules)[] = [
  'currency',
  'decimal',
  'fraction',
  'date',
  'time',
  'units',
]
/** What the reading rules act on. "Đ" is no letter for `\b`, so the borders are written out. */
const READ_BY_RULES = /[0-9%°$€£¥₩₫]|(?<![A-Za-z0-9_])(?:USD|EUR|GBP|JPY|KRW|VND|VNĐ)(?![A-Za-z0-9_])/i

/** The words in force, by case flag and spelling, with their readings. */
function readings({ rules, entries }: PronunciationDictConfig): Map<string, string> {
  if (rules.custom === false) return new Map()
  return new Map(
    entries
      .filter((entry) => entry.enabled)
      .map((entry) => [`${entry.caseSensitive}:${entry.from}`, entry.to]),
  )
}

/** Judges which narrations sound different after a change of the dictionary; nothing when none can. */
export function buildAffectedTextMatcher(
  before: PronunciationDictConfig | undefined,
  after: PronunciationDictConfig,
): ((narration: string) => boolean) | undefined {
  if (!before) return undefined
  if (before.enabled !== after.enabled) return () => true
  const hasNewRules = READING_RULES.some((rule) => before.rules[rule] !== after.rules[rule])
  const [old, now] = [readings(before), readings(after)]
  const changed = [...new Set([...old.keys(), ...now.keys()])]
    .filter((key) => old.get(key) !== now.get(key))
    .map((key) => key.normalize('NFC'))
  const inCase = changed.flatMap((key) => (key.startsWith('true:') ? [key.slice(5)] : [])).filter(Boolean)
  const inAnyCase = changed
    .flatMap((key) => (key.startsWith('false:') ? [key.slice(6).toLowerCase()] : []))
    .filter(Boolean)
  if (!hasNewRules && !inCase.length && !inAnyCase.length) return undefined
  return (narration) => {
    const text = narration.normalize('NFC')
    const small = text.toLowerCase()
    return (
      (hasNewRules && READ_BY_RULES.test(text)) ||
      inCase.some((word) => text.includes(word)) ||
      inAnyCase.some((word) => small.includes(word))
    )
  }
}
