import { matchClosings, readAttributes, scanTags, type Tag } from '../page/html-tags.ts'
import { UNSEEN_CLASS_REGEX, UNSEEN_WORD_REGEX } from './article-rules.ts'

/** Whether an element's class holds one of the words that a pattern names. */
export function hasClass(html: string, { start, end }: Tag, words: RegExp): boolean {
  const source = html.slice(start, end)
  return (
    words.test(source.replace(/["'=]/g, ' ')) &&
    readAttributes(source).some(({ name, value }) => name === 'class' && words.test(value))
  )
}

/**
 * The tags of a page without what its readers never see, or see only as a stamp; each such element is one tag without
 * text, so that the words around it stay in their line.
 */
export function scanShownTags(html: string): Tag[] {
  const all = scanTags(html)
  if (!UNSEEN_WORD_REGEX.test(html)) return all
  const unseen = all.map((tag) => !tag.isClosing && hasClass(html, tag, UNSEEN_CLASS_REGEX))
  const closings = matchClosings(html, all)
  const shown: Tag[] = []
  for (let index = 0; index < all.length; index += 1) {
    const tag = all[index]!
    const closing = closings[index]!
    const isCut = unseen[index] && closing > index
    shown.push(isCut ? { name: 'span', isClosing: false, start: tag.start, end: all[closing]!.end } : tag)
    if (isCut) index = closing
  }
  return shown
}
