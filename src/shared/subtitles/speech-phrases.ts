import { clamp } from '../numbers.ts'
import { withoutEmoji } from '../text/emoji.ts'
import { MARKUP_TAG_RE } from '../text/markup.ts'
import { endsShortened } from '../text/shortened-words.ts'
import { splitUnspacedText, UNSPACED_CHAR_RE } from '../text/unspaced-words.ts'
import { WORD_GAP } from '../text/word-patterns.ts'

/** In scripts without blanks between words a line may be as long as one of five Latin words. */
const LONGEST_UNSPACED_LINE = 30

/**
 * After a Latin clause mark only a blank ends the clause: "3,5" and "10:30" stay whole. No mark becomes a line of
 * its own: a dash before the first word stays with it, further marks and closing quotes with what they close.
 */
const CLAUSE_BREAK_RE =
  /(?<=[,.;!?:–—।؟،؛])(?<!(?:^|[,.;!?:] )[–—])\s+|(?<=[。！？，、；][”’」』）》]*)(?![。！？，、；”’」』）》])\s*/

const WORD_GAP_RE = new RegExp(WORD_GAP)

const UNSPOKEN_MARKS_RE = /[.,!?;:"'()[\]{}…–—-]/g

/** Cuts narration into the lines that are shown while it is spoken; empty when there is nothing to say. */
export function splitSpeechIntoNaturalPhrases(
  text: string | null | undefined,
  maxWordsPerLine?: number,
): string[] {
  const clean = withoutEmoji(String(text ?? '').replace(MARKUP_TAG_RE, ' '))
  const limit = clamp(Math.round(Number(maxWordsPerLine) || 5), 2, 10)
  return splitClauses(clean).flatMap((clause) => splitClause(clause, limit))
}

function splitClauses(text: string): string[] {
  const clauses: string[] = []
  for (const piece of text.split(CLAUSE_BREAK_RE).map((clause) => clause.trim())) {
    const last = clauses.at(-1)
    if (last !== undefined && endsShortened(last, piece)) clauses[clauses.length - 1] = `${last} ${piece}`
    else if (piece !== '') clauses.push(piece)
  }
  return clauses
}

function splitClause(clause: string, limit: number): string[] {
  const words = clause.split(WORD_GAP_RE)
  const isUnspaced = UNSPACED_CHAR_RE.test(clause)
  const cutUnspaced = (text: string) => splitNonSpacedClause(text, clamp(3 * limit, 8, 18))
  if (isUnspaced && words.length <= 2 && clause.length > 2 * limit + 2) return cutUnspaced(clause)
  const lines = cutEvenly(words, limit)
  for (const [index, line] of lines.entries()) {
    const next = lines[index + 1]
    // "TP." goes with its name; the Thai "น." goes with the hour before it.
    while (
      !isUnspaced &&
      next &&
      line.length > 1 &&
      next.length < limit &&
      endsShortened(line.join(' '), next[0]!)
    )
      next.unshift(line.pop()!)
  }
  return lines
    .map((line) => line.join(' '))
    .flatMap((line) => (isUnspaced && line.length > LONGEST_UNSPACED_LINE ? cutUnspaced(line) : [line]))
}

/**
 * Cuts a clause without blanks between its words into pieces of about equal length, at most so many characters each. A
 * blank that it has ends a part of the sentence, so a piece ends there if it is long enough.
 */
export function splitNonSpacedClause(clause: string, maxChars: number): string[] {
  const text = clause.trim()
  const size = Math.ceil(text.length / Math.ceil(text.length / maxChars))
  const pieces: string[] = []
  for (const part of splitUnspacedText(text)) {
    const last = pieces.at(-1)
    const isFull = !last || last.length >= (/\s$/.test(last) ? size / 2 : size)
    if (isFull || last.length + part.length > maxChars) pieces.push(part)
    else pieces[pieces.length - 1] = last + part
  }
  return pieces.map((piece) => piece.trim()).filter((piece) => piece !== '')
}

/** Consecutive runs of at most `limit` items, as even as whole runs allow; the last may be shorter. */
function cutEvenly(items: string[], limit: number): string[][] {
  const runs = Math.ceil(items.length / limit)
  const size = Math.ceil(items.length / runs)
  const result: string[][] = []
  for (let start = 0; start < items.length; start += size) result.push(items.slice(start, start + size))
  return result
}

/** How long a word takes to say, relative to other words; the pause after it counts too. */
export function wordSpeechWeight(word: string): number {
  const base = Math.max(2.2, word.replace(UNSPOKEN_MARKS_RE, '').length + 1.4)
  if (/[.!?…]$/.test(word)) return base + 3.4
  if (/[,;:–—]$/.test(word)) return base + 2.2
  return base
}
