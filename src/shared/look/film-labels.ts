import {
  ALL_VOICE_LANGUAGES,
  DEFAULT_BREAKING_TAGS_SET,
  getLanguageSpec,
} from '../catalog/language-lookups.ts'
import type { LanguageSpec } from '../records/index.ts'

/* The words that the studio itself writes on a film follow the film's language: breaking tag, source and date. */

/** What begins a source or a day in a language; the first of each is what the studio writes. */
function prefixesOf(spec: LanguageSpec, isDay: boolean): string[] {
  if (!isDay) return [spec.defaultSourcePrefix]
  return spec.code === 'vi-VN' ? ['NGÀY', spec.defaultDatePrefix] : [spec.defaultDatePrefix]
}

/** A day of numbers, from its year or to it. */
const DAY_RE = /(?<!\d)(?:\d{2}\/\d{2}\/\d{4}|\d{4}\/\d{2}\/\d{2})$/
/** Where the month comes before the day, "04/03/2026" would be the 3rd of April. */
const YEAR_FIRST = ['en-US', 'zh-CN', 'ja-JP', 'ko-KR']

/** The name of a source, or a day, as a film of a language shows it. A text without such a beginning stays. */
export function labelInLanguage(text: string, language: string): string {
  const isDay = DAY_RE.test(text)
  const begins = (prefix: string): boolean => text.startsWith(`${prefix} `)
  const own = prefixesOf(getLanguageSpec(language), isDay)
  const prefix = [...own, ...ALL_VOICE_LANGUAGES.flatMap((spec) => prefixesOf(spec, isDay))]
    .sort((a, b) => b.length - a.length)
    .find(begins)
  if (!prefix) return text
  const isYearFirst = YEAR_FIRST.includes(language)
  const named = text.slice(prefix.length).replace(DAY_RE, (day) => {
    const parts = day.split('/')
    return (isYearFirst === (parts[0]!.length === 4) ? parts : parts.reverse()).join('/')
  })
  return (own.includes(prefix) ? prefix : own[0]) + named
}

/** What a date badge without a text says; in further languages there is no badge. */
const EMPTY_DATE: Readonly<Record<string, string>> = { 'vi-VN': 'NGÀY HÔM NAY', 'en-US': 'TODAY' }

/** The text of a film's date badge; without one it isn't drawn. */
export const dateBadgeTextOf = (text: unknown, language = 'vi-VN'): string =>
  String(text ?? '').trim() || (EMPTY_DATE[language] ?? '')

/** What a template that always has a corner tag shows there: without a text its own words, or those of the film's language. */
export const cornerTagOf = (text: string, ofTemplate: string, language = 'vi-VN'): string =>
  text || (language === 'vi-VN' ? ofTemplate : getLanguageSpec(language).defaultBreakingTag)

/** The breaking tag of a language, unless the film has another one than the studio's. */
export function breakingTagInLanguage(tag: string, language: string): string {
  const present = tag.trim().toUpperCase()
  const isOwn = present !== '' && !DEFAULT_BREAKING_TAGS_SET.has(present)
  return isOwn ? tag : getLanguageSpec(language).defaultBreakingTag
}
