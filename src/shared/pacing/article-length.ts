import { getLanguageSpec } from '../catalog/language-lookups.ts'
import { splitWords } from '../text/narration.ts'
import { detectSourceNeedsTranslation } from '../text/translation-check.ts'
import { clampOutputDurationSec } from './output-length.ts'

/** News is read a little slower than a voice's plain rate, with pauses between sentences. */
const READING_PACE = 0.88

/** A text of her own may last so long, however few photos it has, if that tells its end. */
export const ROOM_FOR_HER_END_SEC = 120

/** Seconds that a whole article takes to say in the target language. */
export function estimateArticleFullDurationSec(
  text: string | null | undefined,
  targetLanguage: unknown,
): number {
  const words = splitWords(text ?? '')
  if (words.length === 0) return 45
  const language = getLanguageSpec(targetLanguage)
  const { needsTranslation } = detectSourceNeedsTranslation(text, language.code)

  // These scripts put no blanks between words.
  if (language.scriptType === 'cjk' || language.scriptType === 'thai') {
    const characters = words.join('').length * (needsTranslation ? 0.48 : 1)
    return clampOutputDurationSec(characters / Math.max(3.5, language.charsPerSec * READING_PACE))
  }
  const spokenWords = words.length * (needsTranslation && language.code === 'vi-VN' ? 1.3 : 1)
  return clampOutputDurationSec(spokenWords / Math.max(2.2, (language.wordsPerSec || 3.3) * READING_PACE))
}
