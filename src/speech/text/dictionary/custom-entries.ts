import {
  DEFAULT_PRONUNCIATION_ENTRIES,
  hasMarkedLetter,
  isStrictUppercaseAiMapping,
  isVietnameseSyllable,
  type PronunciationEntry,
} from '../../../shared/index.ts'
import { isTechnologyNearby } from './all-caps.ts'
import { type CustomToken, hideSpan } from './placeholders.ts'

interface ReadyEntry {
  entry: PronunciationEntry
  /** The first word in small letters: texts without it need no search. */
  mark: string
  to: string
  /** In capitals such an entry applies only near technology words. */
  isAi: boolean
  /** Built when a text first holds the mark: most entries of a long dictionary never meet one. */
  find?: RegExp
}

/** The text as a pattern that finds just this text. */
export const escapeRegExp = (text: string) => text.replace(/[.*+?^${}()|[\]\\]/g, '\\$&')

const WORD_CHARACTER = '[\\p{L}\\p{N}_]'
const startsLikeWord = new RegExp(`^${WORD_CHARACTER}`, 'u')
const endsLikeWord = new RegExp(`${WORD_CHARACTER}$`, 'u')

function prepare(entry: PronunciationEntry): ReadyEntry {
  const mark = entry.from.normalize('NFC').split(/\s/, 1)[0]!.toLowerCase()
  const to = entry.to.normalize('NFC')
  return { entry, mark, to, isAi: isStrictUppercaseAiMapping(entry.from, to) }
}

function patternOf({ entry, isAi }: ReadyEntry): RegExp {
  const from = entry.from.normalize('NFC')
  const before = startsLikeWord.test(from) ? `(?<!${WORD_CHARACTER})` : ''
  const after = endsLikeWord.test(from) ? `(?!${WORD_CHARACTER})` : ''
  const pattern = before + escapeRegExp(from).replace(/\s+/g, '\\s+') + after
  return new RegExp(pattern, entry.caseSensitive || isAi ? 'gu' : 'giu')
}

const isActive = (entry: PronunciationEntry | null | undefined) =>
  Boolean(entry?.from && entry.to && entry.enabled !== false)

/** Patterns are built once for each loaded dictionary; they go when its list goes. */
const readyEntries = new WeakMap<readonly PronunciationEntry[], readonly ReadyEntry[]>()

function readyEntriesOf(entries: readonly PronunciationEntry[]): readonly ReadyEntry[] {
  let ready = readyEntries.get(entries)
  if (!ready) {
    // Longer texts first, or "Gen" would take the first word of "Gen Z".
    ready = entries
      .filter(isActive)
      .sort((a, b) => b.from.length - a.from.length)
      .map(prepare)
    readyEntries.set(entries, ready)
  }
  return ready
}

const PRESET_READINGS = new Set(DEFAULT_PRONUNCIATION_ENTRIES.map(({ from, to }) => `${from}\n${to}`))
const isPreset = ({ from, to }: PronunciationEntry) => PRESET_READINGS.has(`${from}\n${to}`)

/** Other languages write "é" and "ô", too, but none of these. */
const ONLY_VIETNAMESE = /[ăđĩũơư\u1ea0-\u1ef9]/iu
/** Whether a reading such as "đia" or "phây búc" spells a foreign word for Vietnamese voices; "esse ène cé effe" does not. */
function spellsVietnamese(reading: string, language: string): boolean {
  if (!hasMarkedLetter(reading)) return false
  // English has no marked letters of its own.
  if (language.startsWith('en') || ONLY_VIETNAMESE.test(reading)) return true
  return reading.split(/[\s-]+/).every(isVietnameseSyllable)
}

/** Whether films in this other language leave out an entry. The presets spell foreign names for Vietnamese voices. */
export const isForVietnameseAlone = (entry: PronunciationEntry, language: string): boolean =>
  isPreset(entry) || spellsVietnamese(entry.to.normalize('NFC'), language)

/** Hides every text that the user has a reading for behind a token that holds the reading. */
export function applyCustomEntries(
  text: string,
  entries: readonly PronunciationEntry[],
  isAllCapsInput = false,
  applies: (entry: PronunciationEntry) => boolean = () => true,
): { text: string; tokens: CustomToken[] } {
  const ready = Array.isArray(entries) ? readyEntriesOf(entries) : []
  const tokens: CustomToken[] = []
  if (ready.length === 0) return { text, tokens }
  let result = String(text ?? '').normalize('NFC')
  let small = result.toLowerCase()
  for (const candidate of ready) {
    const { entry, mark, to, isAi } = candidate
    if (!small.includes(mark) || !applies(entry)) continue
    candidate.find ??= patternOf(candidate)
    const current = result
    result = current.replace(candidate.find, (written: string, index: number) => {
      if (isAi && isAllCapsInput && !isTechnologyNearby(current, index, written.length)) return written
      return hideSpan(tokens, to)
    })
    if (result !== current) small = result.toLowerCase()
  }
  return { text: result, tokens }
}
