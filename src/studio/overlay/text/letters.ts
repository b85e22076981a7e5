import type { StaticTextConfig } from '../../../shared/index.ts'
import { getSubtitleScriptProfile } from './script-profiles.ts'

export type TextCase = StaticTextConfig['textCase']

/** A text in another letter case, by the rules of its own language: a Turkish "i" becomes "İ". */
export function applyLocaleSubtitleCase(
  text: string | null | undefined,
  textCase: TextCase | null | undefined,
  targetLang?: string | null,
): string {
  if (!text) return ''
  const { hasCase, locale } = getSubtitleScriptProfile(targetLang, text)
  if (!hasCase) return text
  switch (textCase) {
    case 'upper':
      return text.toLocaleUpperCase(locale)
    case 'lower':
      return text.toLocaleLowerCase(locale)
    case 'title':
      return text.toLocaleLowerCase(locale).replace(/(?<!\S)\S/gu, (first) => first.toLocaleUpperCase(locale))
    default:
      return text
  }
}

/** The same for a text whose language is not known. */
export function applyTextCase(raw: string | null | undefined, mode: TextCase | null | undefined): string {
  return applyLocaleSubtitleCase(raw, mode)
}

/** Building one costs milliseconds. Null: the platform has none for this locale. */
const segmenters = new Map<string, Intl.Segmenter | null>()

function buildSegmenter(locale: string): Intl.Segmenter | null {
  try {
    return new Intl.Segmenter(locale, { granularity: 'grapheme' })
  } catch {
    return null
  }
}

/** What tells the characters of a locale apart, as its readers see them; null when the platform cannot. */
export function getCachedGraphemeSegmenter(locale: string): Intl.Segmenter | null {
  const known = segmenters.get(locale)
  if (known !== undefined) return known
  const built = buildSegmenter(locale)
  segmenters.set(locale, built)
  return built
}

/** The characters of a text as a reader sees them: a letter with all its marks is one. */
export function splitGraphemeClusters(text: string, targetLang?: string | null): string[] {
  if (!text) return []
  const segmenter = getCachedGraphemeSegmenter(getSubtitleScriptProfile(targetLang, text).locale)
  return segmenter ? Array.from(segmenter.segment(text), ({ segment }) => segment) : [...text]
}
