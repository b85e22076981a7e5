import { MARKUP_TAG_RE, shortenToFit, splitWords } from '../../shared/index.ts'
import { escapeFilterCharacters } from '../filter-text.ts'

/** The language by whose rules the letters of an overlay change their case. */
export const CASE_LOCALE = 'vi-VN'

/** A headline without its marks, also without those that were cut off half way. */
export function stripHeadlineTagsForOverlay(text: string | null | undefined): string {
  return String(text ?? '')
    .replace(MARKUP_TAG_RE, '')
    .replace(/<\/[\w-]+>?/g, '')
    .replace(/<[a-z][\w-]*>?(?=\s|$)/gi, '')
}

/** A text as it stands between the quotes of a drawn text. */
export function escapeDrawtext(text: string | null | undefined): string {
  // ffmpeg doesn't put letters and marks together, so they come as one.
  const plain = stripHeadlineTagsForOverlay(text).normalize('NFC')
  return escapeFilterCharacters(plain.replace(/[\s\p{Cc}]+/gu, ' '))
}

/** Widths of bold letters as parts of their size, a little generous; ffmpeg tells none before it draws. */
const LETTER_WIDTHS: readonly (readonly [RegExp, number])[] = [
  [/[\s]/, 0.25],
  [/[.,:;'’!|·iíìỉĩịIÍÌỈĨỊlj]/u, 0.35],
  [/[MWmw]/, 1],
  [/[a-zß-ÿ\u1ea1-\u1ef9]/, 0.67],
  [/[\u0000-\u024f\u1e00-\u2026]/, 0.78],
]

/** About how many pixels wide a line of bold text is. */
export function estimateTextWidth(text: string, size: number): number {
  const widthOf = (letter: string) => LETTER_WIDTHS.find(([letters]) => letters.test(letter))?.[1] ?? 1
  return [...text].reduce((sum, letter) => sum + widthOf(letter), 0) * size
}

/** A text that is at most so many pixels wide. */
export const shortenToWidth = (text: string, size: number, width: number) =>
  shortenToFit(text, (shorter) => estimateTextWidth(shorter, size) <= width)

/** The words of a text in lines; a word joins the current line while it fits. */
function fillLines(words: readonly string[], maxChars: number): string[] {
  const lines: string[] = []
  for (const word of words) {
    const line = lines.at(-1)
    if (line !== undefined && line.length + 1 + word.length <= maxChars)
      lines.splice(-1, 1, `${line} ${word}`)
    else lines.push(word)
  }
  return lines
}

/** A headline in capitals and in lines; one that doesn't fit ends in "…". */
export function wrapLines(text: string | null | undefined, maxChars = 26, maxLines = 4): string[] {
  const capitals = stripHeadlineTagsForOverlay(text).normalize('NFC').toLocaleUpperCase(CASE_LOCALE)
  const pieces = new RegExp(`.{1,${maxChars}}`, 'gs')
  const words = splitWords(capitals).flatMap((word) => word.match(pieces) ?? [])
  const lines = fillLines(words, maxChars)
  if (lines.length <= maxLines) return lines
  const last = shortenToFit(lines.slice(maxLines - 1).join(' '), ({ length }) => length <= maxChars)
  return [...lines.slice(0, maxLines - 1), last]
}

/** The user's own text in lines: her line breaks stay, words are never cut. */
export function wrapParagraphs(text: string, maxChars: number, maxLines: number): string[] {
  return text
    .split(/\r?\n/)
    .flatMap((paragraph) => fillLines(splitWords(paragraph), maxChars))
    .slice(0, maxLines)
}
