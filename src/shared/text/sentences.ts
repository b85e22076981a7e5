import { isSpeakable } from './narration.ts'
import { endsShortened } from './shortened-words.ts'

/** Behind a final mark and the quotes and brackets that close with it. */
const STOP_RE = /(?<=[.!?…।؟۔]["”’»)\]]*)\s+|(?<=[。！？][”’」』）]*)(?![。！？”’」』）])\s*/gu
/** "Đi đâu?", "a-ha!" and "mất việc..." may stand in the middle of a sentence, and so may " ... ". */
const MAY_GO_ON_RE = /(?:["”’»)\]!?]|\.\.|…)$/
const ASIDE_RE = /\s(?:\.{2,}|…)$/
/** Hearts and hands may follow. */
const ENDS_RE = /[.!?…।؟۔。！？:]["”’»)\]」』]*(?:\s*\p{Extended_Pictographic}\uFE0F?)*$/u
const UNSPACED_END_RE = /[\p{sc=Han}\p{sc=Hiragana}\p{sc=Katakana}]$/u
/** What is read of the next sentence. */
const SEEN_CHARS = 12
/** Scripts that put no blanks between words; two characters say about as much as one word. */
const UNSPACED_RE = /[\p{sc=Han}\p{sc=Hiragana}\p{sc=Katakana}\p{sc=Thai}]/gu

/** A text's sentences in their order. */
export function splitSentences(text: string): string[] {
  const sentences: string[] = []
  let start = 0
  for (const { index, 0: gap } of text.matchAll(STOP_RE)) {
    const next = index + gap.length
    // A heart or a pointing hand at the end says nothing of its own.
    if (!isSpeakable(text.slice(next))) break
    const sentence = text.slice(start, index)
    const following = text.slice(next, next + SEEN_CHARS)
    if (endsShortened(sentence, following) || ASIDE_RE.test(sentence)) continue
    if (MAY_GO_ON_RE.test(sentence) && /^(?:\p{Ll}|[-–—] )/u.test(following)) continue
    sentences.push(sentence)
    start = next
  }
  return [...sentences, text.slice(start)].map((sentence) => sentence.trim()).filter((text) => text !== '')
}

/** In haste people type no capital: "Về hàng rồi! mua ngay kẻo hết", "New in stock. grab yours", but "at 7 p.m. on". */
const HASTY_END_RE = /(?<=[!?…]|\.\.|\p{Ll}{3}\.)\s+(?=\p{Ll})/u

/** The sentences of a text that the user typed, also where they begin with small letters. */
export const splitTypedSentences = (text: string): string[] =>
  splitSentences(text).flatMap((sentence) => sentence.split(HASTY_END_RE))

/** A line as a sentence of its own: a heading would be read together with what follows. */
export function endLine(line: string): string {
  if (ENDS_RE.test(line) || /\p{sc=Thai}$/u.test(line)) return line
  return line.replace(/[\s,;–—-]+$/, '') + (UNSPACED_END_RE.test(line) ? '。' : '.')
}

/** Lines in one piece, each of them still a sentence of its own. */
export const joinLines = (lines: readonly string[]): string =>
  [...lines.slice(0, -1).map(endLine), ...lines.slice(-1)].join(' ')

/** The number of words that a text takes to say. */
export function countWords(text: string): number {
  const spaced = text.trim() === '' ? 0 : text.trim().split(/\s+/).length
  const unspaced = text.match(UNSPACED_RE)?.length ?? 0
  return Math.max(spaced, Math.ceil(unspaced / 2))
}
