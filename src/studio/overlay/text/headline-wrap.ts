import { splitUnspacedText, WORD_GAP } from '../../../shared/index.ts'
import { parseHeadlineTokens } from './headline-tokens.ts'
import { splitGraphemeClusters } from './letters.ts'

/** One placed word, or a piece of a word that is too long for a line. */
export interface HeadlineWord {
  word: string
  highlighted: boolean
  /** No space stands before it: a comma after a highlighted name, or the rest of a long word. */
  joinsPrevious?: true
}

const WORD_GAPS_RE = new RegExp(`(${WORD_GAP})`)

export type TextMeter = Pick<CanvasRenderingContext2D, 'measureText'>

/** The words as they stand on a line. */
export function joinHeadlineWords(words: readonly HeadlineWord[]): string {
  return words
    .map(({ word, joinsPrevious }, index) => (index > 0 && !joinsPrevious ? ` ${word}` : word))
    .join('')
}

/**
 * The pieces of a word that fit a width, cut after "-" and "/" where that is enough, else between characters. In a script
 * without blanks such a "word" is a sentence, which is cut between its words.
 */
export function splitLongWordToFit(meter: TextMeter, word: string, maxWidth: number): string[] {
  const isTooWide = (text: string): boolean => meter.measureText(text).width > maxWidth
  if (!isTooWide(word)) return [word]

  const pieces: string[] = []
  let open = ''
  const add = (part: string): void => {
    if (open && isTooWide(open + part)) {
      pieces.push(open)
      open = ''
    }
    open += part
  }
  for (const part of word.split(/([-/])/)) {
    if (!part) continue
    if (!isTooWide(part)) {
      add(part)
      continue
    }
    if (open) pieces.push(open)
    open = ''
    for (const smaller of splitUnspacedText(part))
      for (const smallest of isTooWide(smaller) ? splitGraphemeClusters(smaller) : [smaller]) add(smallest)
  }
  if (open) pieces.push(open)
  return pieces
}

/** Words that stand together without a space between them. */
function groupWords(meter: TextMeter, rawText: string, maxWidth: number): HeadlineWord[][] {
  const groups: HeadlineWord[][] = []
  let followsSpace = true
  for (const { text, highlighted } of parseHeadlineTokens(rawText.toLocaleUpperCase('vi-VN'))) {
    for (const part of text.split(WORD_GAPS_RE)) {
      if (!part.trim()) {
        followsSpace ||= part !== ''
        continue
      }
      for (const word of splitLongWordToFit(meter, part, maxWidth)) {
        if (followsSpace) groups.push([{ word, highlighted }])
        else groups.at(-1)!.push({ word, highlighted, joinsPrevious: true })
        followsSpace = false
      }
    }
  }
  return groups
}

/** Ends a line with "…", in place of as many words and letters as that needs. */
function endOpen(line: HeadlineWord[], fits: (words: HeadlineWord[]) => boolean): void {
  const open = (): HeadlineWord[] => {
    const last = line.at(-1)!
    return [...line.slice(0, -1), { ...last, word: `${last.word.replace(/[,.;:!?…–-]+$/, '')}…` }]
  }
  while (line.length > 1 && !fits(open())) line.pop()
  while (line[0]!.word.length > 1 && !fits(open())) {
    line[0] = { ...line[0]!, word: splitGraphemeClusters(line[0]!.word).slice(0, -1).join('') }
  }
  line.splice(0, line.length, ...open())
}

/** The lines of a headline in capitals; one that is too long ends in "…". */
export function wrapHighlightedWords(
  meter: TextMeter,
  rawText: string | null | undefined,
  maxWidth: number,
  maxLines = 4,
): HeadlineWord[][] {
  const fits = (words: HeadlineWord[]): boolean =>
    meter.measureText(joinHeadlineWords(words)).width <= maxWidth
  const lines: HeadlineWord[][] = []
  for (const group of groupWords(meter, rawText ?? '', maxWidth)) {
    // A group wider than a line has to break somewhere.
    for (const words of fits(group) ? [group] : group.map((word) => [word])) {
      const line = lines.at(-1)
      if (line && fits([...line, ...words])) line.push(...words)
      else if (lines.length >= maxLines) {
        if (line) endOpen(line, fits)
        return lines
      } else lines.push([...words])
    }
  }
  return lines
}
