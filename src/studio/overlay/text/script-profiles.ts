/** How the script of a language is written and which system fonts hold it. */
export interface ScriptProfile {
  lang: string
  /** Its rules for letter case and for what counts as one character. */
  locale: string
  script: string
  isRtl: boolean
  /** Written without spaces between words: lines may break after any character. */
  noSpaceJoin: boolean
  hasCase: boolean
  /** Families that follow the chosen font, which rarely holds other scripts than Latin. */
  cssFallback: string
}

type ProfileRow = [locale: string, script: string, marks: string, cssFallback: string]

const LATIN_FALLBACK = '"Be Vietnam Pro", "Segoe UI", Arial, sans-serif'
const MONTSERRAT_FALLBACK = 'Montserrat, "Segoe UI", Arial, sans-serif'

// Marks: "case" has capitals, "joined" has no spaces between words, "rtl" runs from right to left.
const PROFILE_ROWS: Record<string, ProfileRow> = {
  vi: ['vi-VN', 'latin', 'case', LATIN_FALLBACK],
  en: ['en-US', 'latin', 'case', MONTSERRAT_FALLBACK],
  zh: ['zh-CN', 'cjk_zh', 'joined', '"Microsoft YaHei", "PingFang SC", "Noto Sans SC", sans-serif'],
  ja: ['ja-JP', 'cjk_ja', 'joined', '"Yu Gothic", "Yu Gothic UI", Meiryo, "MS Gothic", sans-serif'],
  ko: ['ko-KR', 'korean', '', '"Malgun Gothic", "Apple SD Gothic Neo", "Noto Sans KR", sans-serif'],
  th: ['th-TH', 'thai', 'joined', 'Kanit, "Leelawadee UI", Tahoma, sans-serif'],
  hi: ['hi-IN', 'devanagari', '', '"Nirmala UI", "Noto Sans Devanagari", "Segoe UI", sans-serif'],
  ar: ['ar-SA', 'arabic', 'rtl', '"Segoe UI", Tahoma, Arial, sans-serif'],
  ru: ['ru-RU', 'cyrillic', 'case', MONTSERRAT_FALLBACK],
  uk: ['uk-UA', 'cyrillic', 'case', MONTSERRAT_FALLBACK],
  tr: ['tr-TR', 'latin', 'case', MONTSERRAT_FALLBACK],
}

const toProfile = (lang: string, [locale, script, marks, cssFallback]: ProfileRow): ScriptProfile => ({
  lang,
  locale,
  script,
  isRtl: marks === 'rtl',
  noSpaceJoin: marks === 'joined',
  hasCase: marks === 'case',
  cssFallback,
})

export const SCRIPT_PROFILES: ReadonlyMap<string, ScriptProfile> = new Map(
  Object.entries(PROFILE_ROWS).map(([lang, row]) => [lang, toProfile(lang, row)]),
)

/** Further languages in Latin letters, which need nothing but their locale. */
export const LATIN_LOCALE_MAP: ReadonlyMap<string, string> = new Map([
  ['es', 'es-ES'],
  ['pt', 'pt-BR'],
  ['fr', 'fr-FR'],
  ['de', 'de-DE'],
  ['it', 'it-IT'],
  ['id', 'id-ID'],
  ['fil', 'fil-PH'],
  ['ms', 'ms-MY'],
  ['nl', 'nl-NL'],
  ['pl', 'pl-PL'],
])

type Language = string | null | undefined

/** Scripts in the order in which they decide about a mixed text. */
const SCRIPT_TESTS: [characters: RegExp, language: (target: string) => string][] = [
  [/[\u0600-\u06FF\u0750-\u077F\u08A0-\u08FF]/, () => 'ar'],
  [/[\u0E00-\u0E7F]/, () => 'th'],
  [/[\u0900-\u097F]/, () => 'hi'],
  [/[\uAC00-\uD7AF\u1100-\u11FF]/, () => 'ko'],
  [/[\u3040-\u30FF]/, () => 'ja'],
  [/[\u4E00-\u9FFF]/, (target) => (target === 'ja' ? 'ja' : 'zh')],
  [/[\u0400-\u04FF]/, (target) => (target === 'uk' ? 'uk' : 'ru')],
]

/** The short code of a language: "pt_BR" and "PT-br" are "pt", nothing is "vi". */
export function normalizeTargetLangCode(lang: Language): string {
  return (lang || 'vi').trim().toLowerCase().split(/[-_]/)[0] || 'vi'
}

/** How a text is written: its own characters decide, and only for Latin ones the language. */
export function getSubtitleScriptProfile(targetLang?: Language, sampleText?: string | null): ScriptProfile {
  const target = normalizeTargetLangCode(targetLang)
  const found = SCRIPT_TESTS.find(([characters]) => characters.test(sampleText ?? ''))
  const lang = found ? found[1](target) : target
  const latinLocale = LATIN_LOCALE_MAP.get(lang)
  return (
    SCRIPT_PROFILES.get(lang) ??
    (latinLocale
      ? toProfile(lang, [latinLocale, 'latin', 'case', LATIN_FALLBACK])
      : SCRIPT_PROFILES.get('vi')!)
  )
}
