import { cutElements, findTagEnd, readAttributes, scanTags, textBetween } from './html-tags.ts'
import { NAMED_CHARACTERS } from './named-characters.ts'

/** What a browser never shows as text. */
const HIDDEN_ELEMENTS = new Set(['script', 'style', 'noscript', 'template'])

function characterOf(code: number): string {
  const isCharacter = code > 0 && code <= 0x10ffff && !(code >= 0xd800 && code <= 0xdfff)
  return isCharacter ? String.fromCodePoint(code) : ''
}

/** Text with the eight usual entity forms decoded; addresses get no more than this. */
export function decodeHtmlEntities(text: string): string {
  return text
    .replace(/&nbsp;/gi, ' ')
    .replace(/&amp;/gi, '&')
    .replace(/&quot;/gi, '"')
    .replace(/&(?:#39|apos);/gi, "'")
    .replace(/&lt;/gi, '<')
    .replace(/&gt;/gi, '>')
    .replace(/&#(\d+);/g, (_, digits) => characterOf(Number(digits)))
    .replace(/&#x([\da-f]+);/gi, (_, digits) => characterOf(Number.parseInt(digits, 16)))
}

/** A text without line breaks, runs of blanks and blanks at its ends. */
export const oneLine = (text: string) => text.replace(/\s+/g, ' ').trim()

/** Decoded text on one line, without the marks of comments. */
const tidy = (raw: string) => oneLine(decodeHtmlEntities(raw).replace(/-->|<!--/g, ' '))

/** One line of plain text out of a piece of a page; each tag parts two words. */
export function stripTags(html: string): string {
  const start = { name: '', isClosing: false, start: 0, end: 0 }
  const tags = [start, ...cutElements(html, scanTags(html), HIDDEN_ELEMENTS)]
  return tidy(textBetween(html, tags, 0, tags.length))
}

const windows1252 = new TextDecoder('windows-1252')

/**
 * Text that can be shown and spoken: all named characters decoded, letters composed, nothing invisible left.
 * Line breaks stay.
 */
export function polishText(text: string): string {
  return (
    text
      .replace(/&([a-z][a-z\d]{1,8});/gi, (entity, name) => NAMED_CHARACTERS.get(name) ?? entity)
      // Old editors write the dashes and quotes of Windows by their numbers there.
      .replace(/[\x80-\x9f]/g, (character) => windows1252.decode(Uint8Array.of(character.charCodeAt(0))))
      .normalize('NFC')
      .replace(/\p{Cf}/gu, '')
      .replace(/[^\S\n]+/g, ' ')
      .replace(/[^\P{Cc}\n]/gu, '')
      .trim()
  )
}

/** Polished text of the raw text between tags. */
export const readableText = (raw: string) => polishText(tidy(raw))

/** The content of the first meta element with this attribute; the empty text when there is none. */
export function extractMetaTag(html: string, attribute: string, value: string): string {
  let contentFirst: string | undefined
  for (const { index } of html.matchAll(/<meta(?=[\s/])/gi)) {
    const end = findTagEnd(html, index)
    if (end === -1) break
    const attributes = readAttributes(html.slice(index, end))
    const named = attributes.findIndex(
      (one) => one.name === attribute && one.value.toLowerCase() === value.toLowerCase(),
    )
    const content = attributes.findIndex((one) => one.name === 'content')
    if (named === -1 || content === -1) continue
    const found = attributes[content]!.value
    if (named < content) return decodeHtmlEntities(found).trim()
    contentFirst ??= found
  }
  return decodeHtmlEntities(contentFirst ?? '').trim()
}
