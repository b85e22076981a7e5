import { getLanguageSpec, splitWords } from '../../../shared/index.ts'

/** Scripts written without blanks between words, where a line would otherwise count as one word. */
const isUnspaced = (language: string): boolean =>
  ['cjk', 'thai'].includes(getLanguageSpec(language).scriptType)

/** Seconds that a text takes to speak, at so many words a second where words can be counted. */
export function speechSeconds(text: string, language: string, wordsPerSec: number): number {
  if (!isUnspaced(language)) return splitWords(text).length / wordsPerSec
  return [...text.replace(/\s/g, '')].length / getLanguageSpec(language).charsPerSec
}

/** Words of an unspaced text, each with the marks and blanks that belong to it. */
function segmentWords(text: string, language: string): string[] {
  const words: string[] = []
  let opening = ''
  for (const { segment, isWordLike } of new Intl.Segmenter(language, { granularity: 'word' }).segment(text)) {
    if (isWordLike) {
      words.push(opening + segment)
      opening = ''
    } else if (words.length === 0 || /^[\p{Ps}\p{Pi}]/u.test(segment)) opening += segment
    else words[words.length - 1] += segment
  }
  return words
}

/** A narration as pieces that may be parted, and how they are joined again. */
interface NarrationUnits {
  units: string[]
  join(units: readonly string[]): string
}

const joinWith =
  (glue: string) =>
  (units: readonly string[]): string =>
    units.join(glue).trim()

/** The words of a narration. */
export function narrationWords(text: string, language: string): NarrationUnits {
  return isUnspaced(language)
    ? { units: segmentWords(text.trim(), language), join: joinWith('') }
    : { units: splitWords(text), join: joinWith(' ') }
}

/** The sentences of a narration; each keeps its closing mark. */
export function narrationSentences(text: string, language: string): NarrationUnits {
  const isPlain = !isUnspaced(language)
  const ends = isPlain ? /(?<=[.!?…])\s+/u : /(?<=[。！？!?…][」』”’）]*)(?![。！？!?…」』”’）])|(?<=\.)\s+/u
  const units = text.split(ends).map((sentence) => sentence.trim())
  return { units: units.filter(Boolean), join: joinWith(isPlain ? ' ' : '') }
}
