import type { UiLanguage } from './records/index.ts'

export interface UiLangHandle {
  language: UiLanguage
  isEn: boolean
  /** The text of the studio's language. */
  t: <T>(vi: T, en: T) => T
}

/** The language pair of a screen. */
export function createUiLang(language: UiLanguage): UiLangHandle {
  const isEn = language === 'en'
  return { language, isEn, t: (vi, en) => (isEn ? en : vi) }
}
