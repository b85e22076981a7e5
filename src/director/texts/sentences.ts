/** After these a full stop belongs to the word: "Công an TP. Hồ Chí Minh", "GS. Nguyễn Văn An", "J. Biden". */
const ABBREVIATION = String.raw`(?<![\p{L}\p{N}])(?:TP|TX|TT|GS|PGS|TS|ThS|BS|LS|Mr|Mrs|Dr|\p{Lu})\.`
const SENTENCE_END_RE = new RegExp(String.raw`(?:(?<=[.!?])(?<!${ABBREVIATION})\s+|(?<=[。！？])\s*)`, 'u')
const ABBREVIATION_AT_END_RE = new RegExp(`${ABBREVIATION}$`, 'u')
/** Scripts that put no blanks between words; two characters say about as much as one word. */
const UNSPACED_RE = /[\p{sc=Han}\p{sc=Hiragana}\p{sc=Katakana}\p{sc=Thai}]/gu

/** A text's sentences in their order. */
export function splitSentences(text: string): string[] {
  return text
    .split(SENTENCE_END_RE)
    .map((sentence) => sentence.trim())
    .filter((sentence) => sentence !== '')
}

/** Whether the full stop at the end of a text only shortens its last word. */
export function endsWithAbbreviation(text: string): boolean {
  return ABBREVIATION_AT_END_RE.test(text)
}

/** The number of words that a text takes to say. */
export function countWords(text: string): number {
  const spaced = text.trim() === '' ? 0 : text.trim().split(/\s+/).length
  const unspaced = text.match(UNSPACED_RE)?.length ?? 0
  return Math.max(spaced, Math.ceil(unspaced / 2))
}
