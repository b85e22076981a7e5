import { saysSomething } from '../../shared/index.ts'
import { decodeHtmlEntities, polishText } from '../page/page-text.ts'
import { PROMO_OR_BOILERPLATE_TEXT_REGEX } from './article-rules.ts'
import { isFinished, withoutSignatures } from './signature.ts'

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

const linesOf = (text: string): string[] =>
  withoutComments(decodeHtmlEntities(text))
    .split(/[\r\n\u2028\u2029]+/)
    .map((line) => polishText(line))

const withoutPromos = (lines: readonly string[]) => lines.filter((line) => line !== '' && !isPromo(line))

/** Free text without the lines in which a site speaks for itself. */
export const cleanArticleBodyBoilerplate = (text: string): string => withoutPromos(linesOf(text)).join('\n')

const READ_MORE_RE = /^\P{L}*(?:xem|đọc) thêm\P{L}*$/iu

/** Copied lines without the headlines of other articles, which follow "Xem thêm:" until the story goes on. */
function withoutOtherHeadlines(lines: readonly string[]): string[] {
  let isOther = false
  return lines.filter((line) => {
    isOther = READ_MORE_RE.test(line) || (isOther && !isFinished(line))
    return !isOther
  })
}

const TITLED_NAME_RE =
  /^(?:(?:PGS|GS|TS|ThS|BS|LS|DS|KS|Bác sĩ|Luật sư|Dược sĩ|Tiến sĩ|Thạc sĩ|Chuyên gia)[\s.,-]*)+(?:\p{Lu}\p{Ll}+ ){1,3}\p{Lu}/u

/** "Lan Anh", "Anh Chi (Theo Báo Mẫu)", "ThS.BS Nguyễn Thị An Trung tâm Dinh dưỡng" */
function isSignature(line: string): boolean {
  if (isFinished(line)) return false
  const [name = ''] = line.split(/\s+(?:[-–—]\s|\()/, 1)
  return (NAME.test(name) && /\p{L}$/u.test(name)) || (TITLED_NAME_RE.test(line) && !saysSomething(line))
}

/** An article's lines without the name of its author at the end. */
export function withoutAuthor(lines: readonly string[]): readonly string[] {
  return lines.length > 1 && isSignature(lines.at(-1)!) ? lines.slice(0, -1) : lines
}

/** The text of an article that somebody copied out of a page, without what the site added to it. */
export const cleanPastedArticle = (text: string): string =>
  withoutAuthor(withoutSignatures(withoutPromos(withoutOtherHeadlines(linesOf(text))))).join('\n')
