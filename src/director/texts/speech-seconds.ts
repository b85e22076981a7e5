import { DEFAULT_PRONUNCIATION_CONFIG, getLanguageSpec, splitWords } from '../../shared/index.ts'
import { applyPronunciationDictionaryForTts } from '../../speech/index.ts'

const PAUSE_SEC = 0.6
const UNSPACED_PAUSE_SEC = 0.55

/** Whether a language puts no blanks between its words. */
export function isUnspaced(language: unknown): boolean {
  const { scriptType } = getLanguageSpec(language)
  return scriptType === 'cjk' || scriptType === 'thai'
}

/** The words that a voice says for a text: "5.310.000" is six of them. */
export function countSpokenWords(text: string, language: unknown): number {
  if (!/\d/.test(text)) return splitWords(text).length
  if (getLanguageSpec(language).code === 'vi-VN') {
    const overrideConfig = DEFAULT_PRONUNCIATION_CONFIG
    return splitWords(applyPronunciationDictionaryForTts(text, 'vi-VN', { overrideConfig })).length
  }
  return splitWords(text).reduce((sum, word) => sum + Math.max(1, word.match(/\d/g)?.length ?? 0), 0)
}

/** Seconds that a voice takes for a line with the pause behind it, as it is spoken or by another count of its words. */
export function speechSeconds(
  line: string,
  language: unknown,
  words = countSpokenWords(line, language),
): number {
  const { charsPerSec, wordsPerSec } = getLanguageSpec(language)
  return isUnspaced(language)
    ? line.replace(/\s+/g, '').length / charsPerSec + UNSPACED_PAUSE_SEC
    : words / Math.max(2, wordsPerSec || 3.4) + PAUSE_SEC
}
