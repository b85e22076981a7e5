import { countWords } from './sentences.ts'
import { LINKING_WORDS } from './word-cap.ts'

/** Speakers take breath before these. */
const BREATH_WORDS = new Set([
  ...['và', 'nhưng', 'hoặc', 'rồi', 'nên', 'vì', 'do', 'để', 'nhằm', 'khiến', 'giúp', 'khi', 'nếu', 'mà'],
  ...['với', 'tại', 'ở', 'trong', 'trên', 'từ', 'sau', 'trước', 'theo', 'giữa', 'bằng'],
  ...[
    'and',
    'but',
    'or',
    'because',
    'to',
    'when',
    'while',
    'which',
    'with',
    'in',
    'at',
    'from',
    'after',
    'for',
  ],
])

/** These belong to the figure that follows. */
const BEFORE_FIGURES = new Set(['hơn', 'gần', 'khoảng', 'trên', 'dưới', 'about', 'over', 'nearly'])
/** Fewer words make no scene of their own. */
const LEAST_WORDS = 5

/**
 * Shares a text's sentences among scenes, evenly over its whole length; a scene takes as many of its share as fit.
 * A sentence that is too long for a scene goes on in the next one, because half of it may say something else.
 */
export function shareAmongScenes(
  sentences: readonly string[],
  scenes: number,
  wordCap: number,
  lastWordCap: number,
): string[] {
  const told: string[] = []
  const shareStart = (scene: number) => Math.floor((scene * sentences.length) / scenes)
  for (let next = 0; told.length < scenes && next < sentences.length; ) {
    const scenesLeft = scenes - told.length
    const cap = scenesLeft === 1 ? lastWordCap : wordCap
    const fits = (text: string) => countWords(text) <= cap
    let start = Math.max(next, shareStart(told.length))
    const end = Math.max(start + 1, shareStart(told.length + 1))

    if (!fits(sentences[start]!)) {
      const parts = partSentence(sentences[start]!, cap)
      const hasRoom =
        parts.length < scenesLeft || (parts.length === scenesLeft && countWords(parts.at(-1)!) <= lastWordCap)
      const shorter = sentences.findIndex((text, index) => index >= next && index < end && fits(text))
      if (hasRoom || shorter < 0) {
        told.push(...parts.slice(0, scenesLeft))
        next = start + 1
        continue
      }
      start = shorter
    }
    let text = sentences[start]!
    for (next = start + 1; next < end && fits(`${text} ${sentences[next]}`); next++)
      text += ` ${sentences[next]}`
    told.push(text)
  }
  return told
}

/** A sentence in parts of at most so many words, broken where a speaker would breathe; no word is lost. */
export function partSentence(sentence: string, mostWords: number): string[] {
  const words = sentence.split(/\s+/)
  if (words.length <= mostWords) return [sentence]
  const evenLength = words.length / Math.ceil(words.length / mostWords)
  const costOf = (end: number) => {
    const [before = '', after = ''] = words
      .slice(end - 1, end + 1)
      .map((word) => word.toLocaleLowerCase('vi-VN'))
    const isInsidePair = [before, after].some((word) => /^[–—-]$/.test(word))
    const isTorn = isInsidePair || LINKING_WORDS.has(before) || BEFORE_FIGURES.has(before)
    const harm = /[,;:]$/.test(before) ? 0 : isTorn ? 30 : BREATH_WORDS.has(after) ? 5 : 10
    const isCrumb = Math.min(end, words.length - end) < LEAST_WORDS
    return harm + (isCrumb ? 20 : 0) + Math.abs(end - evenLength)
  }
  let end = mostWords
  for (let other = mostWords - 1; other > 0; other--) if (costOf(other) < costOf(end)) end = other
  const part = words
    .slice(0, end)
    .join(' ')
    .replace(/[\s.,;:–—-]+$/, '')
  return [`${part}…`, ...partSentence(words.slice(end).join(' '), mostWords)]
}
