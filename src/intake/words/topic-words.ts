import { anyOf } from '../../shared/index.ts'
import { decodeHtmlEntities } from '../page/page-text.ts'

/** Words that two headlines may share without sharing their topic. */
const VIETNAMESE_STOPWORDS: ReadonlySet<string> = new Set([
  ...['và', 'trên', 'này', 'khi', 'sau', 'một', 'nhiều', 'về', 'từ', 'cũng', 'như', 'đã', 'sẽ', 'là', 'có'],
  ...['before', 'after', 'của', 'các', 'những', 'được', 'trong', 'cho', 'với', 'bị', 'tại', 'vào', 'đến'],
  ...['để', 'không', 'vì', 'theo', 'còn', 'thì', 'mà'],
])

/** Short words that name something. */
export const ACRONYM_KEEP_TOKENS: ReadonlySet<string> = new Set(['ai', 'mỹ', 'eu', 'tq', 'g7', 'uk', 'us'])

const OUTLET_NAMES = [
  ...['tuổi trẻ', 'thanh niên', 'dân trí', 'lao động', '24h', 'vtv', 'vov', 'vnexpress', 'vietnamnet'],
]
const OUTLET_SUFFIX = new RegExp(`\\s[-|–—]\\s${anyOf(OUTLET_NAMES)}.*$`, 'isu')

/** A headline as a search: without addresses, the outlet at its end and signs, cut to its first words. */
export function buildNewsSearchQuery(headline: string | undefined, maxWords = 11): string {
  return decodeHtmlEntities(headline ?? '')
    .normalize('NFC')
    .replace(/https?:\/\/[^\s"'<>]*/gi, ' ')
    .replace(OUTLET_SUFFIX, '')
    .replace(/[<>:"/\\|?*[\]()]+/g, ' ')
    .trim()
    .split(/\s+/)
    .slice(0, maxWords)
    .join(' ')
}

/** The words of a text that tell its topic. */
function extractSignificantTopicTokens(text: string | undefined): Set<string> {
  const words =
    decodeHtmlEntities(text ?? '')
      .normalize('NFC')
      .toLowerCase()
      .match(/[\p{L}\p{N}]+/gu) ?? []
  return new Set(
    words.filter(
      (word) => !VIETNAMESE_STOPWORDS.has(word) && (word.length >= 3 || ACRONYM_KEEP_TOKENS.has(word)),
    ),
  )
}

/** Whether a text shares two words of another's topic, or its only one. */
export function hasStrongTopicOverlap(reference: string, candidate: string): boolean {
  const wanted = extractSignificantTopicTokens(reference)
  if (wanted.size === 0) return true
  const known = extractSignificantTopicTokens(candidate)
  return [...wanted].filter((word) => known.has(word)).length >= Math.min(2, wanted.size)
}
