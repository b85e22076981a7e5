import { endsShortened } from './shortened-words.ts'

const STOP_RE = /(?<=[.!?])\s+|(?<=[。！？])\s*/gu
/** Scripts that put no blanks between words; two characters say about as much as one word. */
const UNSPACED_RE = /[\p{sc=Han}\p{sc=Hiragana}\p{sc=Katakana}\p{sc=Thai}]/gu

/** A text's sentences in their order. */
export function splitSentences(text: string): string[] {
  const sentences: string[] = []
  let start = 0
  for (const { index, 0: gap } of text.matchAll(STOP_RE)) {
    const next = index + gap.length
    if (endsShortened(text.slice(start, index), text.slice(next, next + 1))) continue
    sentences.push(text.slice(start, index))
    start = next
  }
  return [...sentences, text.slice(start)].map((sentence) => sentence.trim()).filter((text) => text !== '')
}

/** The number of words that a text takes to say. */
export function countWords(text: string): number {
  const spaced = text.trim() === '' ? 0 : text.trim().split(/\s+/).length
  const unspaced = text.match(UNSPACED_RE)?.length ?? 0
  return Math.max(spaced, Math.ceil(unspaced / 2))
}
