import { matchClosings, scanTags, type Tag } from '../page/html-tags.ts'
import { UNSEEN_CLASS_REGEX } from './article-rules.ts'

/**
 * The tags of a page without what its readers never see, or see only as a stamp; each such element is one tag without
 * text, so that the words around it stay in their line.
 */
export function scanShownTags(html: string): Tag[] {
  const all = scanTags(html)
  if (!UNSEEN_CLASS_REGEX.test(html)) return all
  const closings = matchClosings(html, all)
  const shown: Tag[] = []
  for (let index = 0; index < all.length; index += 1) {
    const tag = all[index]!
    const closing = closings[index]!
    const isUnseen = closing > index && UNSEEN_CLASS_REGEX.test(html.slice(tag.start, tag.end))
    shown.push(isUnseen ? { name: 'span', isClosing: false, start: tag.start, end: all[closing]!.end } : tag)
    if (isUnseen) index = closing
  }
  return shown
}
