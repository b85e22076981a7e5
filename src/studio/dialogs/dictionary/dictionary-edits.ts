import {
  isStrictUppercaseAiMapping,
  type PronunciationDictConfig,
  type PronunciationEntry,
} from '../../../shared/index.ts'

/** So many words the back end keeps. */
export const MOST_ENTRIES = 500

/** What stands in the row for a new word. */
export interface PendingPair {
  from: string
  to: string
  caseSensitive: boolean
}

export const NO_PAIR: PendingPair = { from: '', to: '', caseSensitive: false }

const cleaned = (text: string) => text.normalize('NFC').replace(/\s+/g, ' ').trim()

/** Whether both halves of a new word are there. */
export const isWholePair = ({ from, to }: PendingPair): boolean => Boolean(from.trim() && to.trim())

function newEntryId(): string {
  const letters = Math.random().toString(36).slice(2, 6).padEnd(4, '0')
  return `u_${Date.now()}_${letters}`
}

/** The dictionary with a word added, or changed in its place when it has it already. */
export function mergeEntryIntoConfig(
  config: PronunciationDictConfig,
  rawFrom: string,
  rawTo: string,
  caseSensitive: boolean,
): PronunciationDictConfig {
  const from = cleaned(rawFrom)
  const to = cleaned(rawTo)
  if (!from || !to) return config
  const isSame = (entry: PronunciationEntry) =>
    caseSensitive || entry.caseSensitive
      ? entry.from === from
      : entry.from.toLowerCase() === from.toLowerCase()
  const known = config.entries.find(isSame)
  const entry = { id: known?.id ?? newEntryId(), from, to, enabled: true, caseSensitive }
  return {
    ...config,
    rules: { ...config.rules, custom: true },
    entries: known ? config.entries.map((one) => (one === known ? entry : one)) : [entry, ...config.entries],
  }
}

/** The dictionary with the typed word. "AI" is only ever read in capitals: "ai" is a Vietnamese word. */
export function withPair(config: PronunciationDictConfig, pair: PendingPair): PronunciationDictConfig {
  return isStrictUppercaseAiMapping(pair.from, pair.to)
    ? mergeEntryIntoConfig(config, 'AI', pair.to, true)
    : mergeEntryIntoConfig(config, pair.from, pair.to, pair.caseSensitive)
}

/** The entries whose word or reading holds the typed text. */
export function findEntries(entries: readonly PronunciationEntry[], typed: string) {
  const wanted = typed.trim().toLowerCase()
  return wanted ? entries.filter(({ from, to }) => `${from}\n${to}`.toLowerCase().includes(wanted)) : entries
}
