/** A character of a script that puts no blanks between words: Chinese, Japanese, Thai. */
export const UNSPACED_CHAR_RE = /[\u3040-\u30FF\u3400-\u4DBF\u4E00-\u9FFF\u0E00-\u0E7F]/

/** It knows the words of these scripts whatever its language; building one takes milliseconds. */
const WORDS = new Intl.Segmenter('th', { granularity: 'word' })

/** Marks that close, which no line begins with. */
const FOLLOWS_RE = /^[\p{Pe}\p{Pf}\p{Mn}、。，．！？：；…ー々ๆฯ.,!?:;%]/u
/** A figure without what it counts, and marks that open, with which no line ends. */
const LEADS_RE = /(?:\d[百千万億亿兆]? ?|[\p{Ps}\p{Pi}])$/u

/** Japanese ends its words in letters of their own. */
const isEnding = (part: string, before: string): boolean =>
  /^[ぁ-ゟ]/.test(part) && /[\p{L}ー]$/u.test(before)

/** The parts of a text without blanks between which a line may end; put together they are the text. */
export function splitUnspacedText(text: string): string[] {
  const parts: string[] = []
  for (const { segment } of WORDS.segment(text)) {
    const last = parts.at(-1)
    const isJoined = last && (FOLLOWS_RE.test(segment) || LEADS_RE.test(last) || isEnding(segment, last))
    if (isJoined) parts[parts.length - 1] = last + segment
    else parts.push(segment)
  }
  return parts
}
