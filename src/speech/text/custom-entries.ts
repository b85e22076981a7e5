import { isStrictUppercaseAiMapping, type PronunciationEntry } from '../../shared/index.ts'
import { isTechnologyNearby } from './all-caps.ts'
import { type CustomToken, hideSpan } from './placeholders.ts'

interface ReadyEntry {
  entry: PronunciationEntry
  /** The first word in small letters: texts without it need no search. */
  mark: string
  find: RegExp
  to: string
  /** In capitals such an entry applies only near technology words. */
  isAi: boolean
}

/** The text as a pattern that finds just this text. */
export const escapeRegExp = (text: string) => text.replace(/[.*+?^${}()|[\]\\]/g, '\\$&')

const WORD_CHARACTER = '[\\p{L}\\p{N}_]'
const startsLikeWord = new RegExp(`^${WORD_CHARACTER}`, 'u')
const endsLikeWord = new RegExp(`${WORD_CHARACTER}$`, 'u')

function prepare(entry: PronunciationEntry): ReadyEntry {
  const from = entry.from.normalize('NFC')
  const to = entry.to.normalize('NFC')
  const isAi = isStrictUppercaseAiMapping(from, to)
  const before = startsLikeWord.test(from) ? `(?<!${WORD_CHARACTER})` : ''
  const after = endsLikeWord.test(from) ? `(?!${WORD_CHARACTER})` : ''
  const pattern = before + escapeRegExp(from).replace(/\s+/g, '\\s+') + after
  const mark = from.split(/\s/, 1)[0]!.toLowerCase()
  return { entry, mark, find: new RegExp(pattern, entry.caseSensitive || isAi ? 'gu' : 'giu'), to, isAi }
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
  for (const { entry, mark, find, to, isAi } of ready) {
    if (!small.includes(mark) || !applies(entry)) continue
    const current = result
    result = current.replace(find, (written: string, index: number) => {
      if (isAi && isAllCapsInput && !isTechnologyNearby(current, index, written.length)) return written
      return hideSpan(tokens, to)
    })
    if (result !== current) small = result.toLowerCase()
  }
  return { text: result, tokens }
}
