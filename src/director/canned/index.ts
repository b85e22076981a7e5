import { COMMENTARY_STYLE_EN, type CommentaryStyle, splitSentences } from '../../shared/index.ts'
import { ENGLISH_TEXTS } from './english.ts'
import { type CannedTexts, SUBJECT } from './texts.ts'
import { VIETNAMESE_TEXTS } from './vietnamese.ts'

/** The canned texts of a narration: Vietnamese for Vietnamese, English for every other language. */
export function cannedTextsFor(language: string): CannedTexts {
  return language === 'vi-VN' ? VIETNAMESE_TEXTS : ENGLISH_TEXTS
}

/** A canned sentence that names its subject by its first sentence; without a subject it ends at its colon. */
export function withSubject(sentence: string, subject = ''): string {
  const name = splitSentences(subject)[0]?.replace(/[\s.!?…,;:]+$/, '')
  return name ? sentence.replace(SUBJECT, () => name) : sentence.replace(`: ${SUBJECT}`, '')
}

/** Whether a line says only what was written for any story. */
export function isCanned(line: string, language: string): boolean {
  const { commentary, salesBeats, missingLine } = cannedTextsFor(language)
  const said = line.toLowerCase()
  return [...[...commentary.values()].flat(), ...salesBeats, missingLine].some((sentence) =>
    said.includes(sentence.split(SUBJECT)[0]!.toLowerCase()),
  )
}

type CannedLabels = Pick<CannedTexts, 'sourceLabel' | 'dateBadge' | 'commentaryPrefix'>

/** The canned labels of a film; none in a language without its own. */
export function cannedLabelsFor(language: string): CannedLabels {
  return language === 'vi-VN' || language === 'en-US'
    ? cannedTextsFor(language)
    : { sourceLabel: '', dateBadge: '', commentaryPrefix: '' }
}

/** A source label that names the style of a commented video, such as "BÌNH LUẬN · THỂ THAO". */
export function commentaryLabel(style: CommentaryStyle, language: string): string {
  const { commentaryPrefix } = cannedLabelsFor(language)
  if (!commentaryPrefix) return ''
  const isVietnamese = language === 'vi-VN'
  const label = isVietnamese ? style.label : (COMMENTARY_STYLE_EN.get(style.id)?.label ?? style.label)
  return `${commentaryPrefix} · ${label.toLocaleUpperCase('vi-VN')}`
}
