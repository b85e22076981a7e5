import { foldLower } from '../../shared/index.ts'
import { decodeHtmlEntities as decodeEntities, oneLine } from '../page/page-text.ts'

const SECTION_START = '<![CDATA['
const SECTION_END = ']]>'

/** The character data sections of a feed, each through `replace`; one that never ends stays as it is. */
export function replaceCharacterData(text: string, replace: (section: string) => string): string {
  const pieces: string[] = []
  let at = 0
  for (;;) {
    const start = text.indexOf(SECTION_START, at)
    const end = start === -1 ? -1 : text.indexOf(SECTION_END, start)
    if (end === -1) break
    pieces.push(text.slice(at, start), replace(text.slice(start, end + SECTION_END.length)))
    at = end + SECTION_END.length
  }
  return at === 0 ? text : pieces.join('') + text.slice(at)
}

const unwrap = (section: string) => section.slice(SECTION_START.length, -SECTION_END.length)

/** Text of a feed or page with its character data unwrapped and the usual entities decoded. */
export function decodeHtmlEntities(value: unknown): string {
  const text = replaceCharacterData(String(value ?? ''), unwrap)
  return text.includes('&') ? decodeEntities(text) : text
}

/** Lower-case text on one line with plain letters in place of marked ones, as all words are compared. */
export function foldVietnameseText(value: unknown): string {
  return oneLine(foldLower(String(value ?? '')))
}
