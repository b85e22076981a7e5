import { decodeHtmlEntities, polishText } from '../page/page-text.ts'
import { PROMO_OR_BOILERPLATE_TEXT_REGEX } from './article-rules.ts'

const MIN_PARAGRAPH_CHARS = 35
/** Longer texts about cookies are news. */
const MAX_COOKIE_NOTICE_CHARS = 250

/** Whether a site speaks for itself in a text. */
const isPromo = (text: string) =>
  PROMO_OR_BOILERPLATE_TEXT_REGEX.test(text) ||
  (text.length <= MAX_COOKIE_NOTICE_CHARS && /cookie/i.test(text))

/** Whether a paragraph is too short for an article's text, or the site speaks for itself in it. */
export function isPromoOrBoilerplateParagraph(text: string): boolean {
  const trimmed = text.trim()
  return trimmed.length < MIN_PARAGRAPH_CHARS || isPromo(trimmed)
}

/** Up to four words with capitals: who wrote or said something. */
const NAME = /^\p{Lu}\S*(?: \p{Lu}\S*){0,3}$/u

/** Whether a heading or a short paragraph is a sentence of the text: "But we messed up.", "Why is that?". */
export const isSentence = (text: string): boolean =>
  /\p{L}.*[.!?…:。！？]["”’»)」』]*$/u.test(text) &&
  !(text.includes(' ') && NAME.test(text)) &&
  !isPromo(text)

const PHOTO_CREDIT = /(?:^|[\s(–-])(?:Nguồn ảnh|Ảnh|ẢNH)\s*:.{2,60}$/u
const MAX_CREDIT_CHARS = 100
const BEFORE_CREDIT = new Set([' ', '(', '–', '-'])

/** A photo's caption without the credit at its end: "… sáng 5/3. Ảnh: Văn An", "… (Ảnh: TTXVN)". */
export function withoutPhotoCredit(text: string): string {
  // Only the end is searched: long texts would cost the square of their length.
  const credit = PHOTO_CREDIT.exec(text.slice(-MAX_CREDIT_CHARS))
  if (!credit) return text
  let end = text.length - credit[0].length
  while (BEFORE_CREDIT.has(text[end - 1]!)) end -= 1
  return text.slice(0, end)
}

/** Text with a blank for each comment and each stray mark of one. */
function withoutComments(text: string): string {
  const pieces = text.split('-->')
  const rest = pieces.pop()!.replaceAll('<!--', ' ')
  return [...pieces.map((piece) => piece.split('<!--', 1)[0]), rest].join(' ')
}

/** Free text without the lines in which a site speaks for itself. */
export function cleanArticleBodyBoilerplate(text: string): string {
  return withoutComments(decodeHtmlEntities(text))
    .split(/[\r\n\u2028\u2029]+/)
    .map((line) => polishText(line))
    .filter((line) => line !== '' && !isPromo(line))
    .join('\n')
}

/**
 * A site signs the beginning of its articles: "(Dân trí) - Sáng nay…", "VOV.VN - Sáng nay…", "LONDON — After…",
 * "April 17, 2015 -- Imagine…".
 */
const SIGNATURE =
  /^(?:\([^()]{2,25}\)|[\p{L}\d]+\.(?:vn|com|net)|TTO|TPO|GD&TĐ|\p{Lu}{3,}(?:[ .]+\p{Lu}{2,})*(?:,(?: \p{Lu}[\p{L}.]+){1,3})?|\p{Lu}\p{L}{2,8}\.? \d{1,2}, \d{4})\s*(?:--|[-–—])\s*(?=\P{Ll})/u
/** "Nov 19, 2019 at 6:46 pm ET • 2 min read" */
const READING_TIME = /^.{0,60}\d min(?:ute)?s? read\W*/iu

/** A paragraph without the place, the paper or the time that stands before it. */
export const withoutSignature = (text: string) => text.replace(SIGNATURE, '').replace(READING_TIME, '')

/** The text of an article that somebody copied out of a page, without what the site added to it. */
export function cleanPastedArticle(text: string): string {
  const lines = cleanArticleBodyBoilerplate(text).split('\n').map(withoutSignature)
  const last = lines.at(-1)!
  const isSigned = lines.length > 1 && NAME.test(last) && /\p{L}$/u.test(last)
  return lines.slice(0, isSigned ? -1 : undefined).join('\n')
}
