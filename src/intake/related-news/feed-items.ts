import { decodeHtmlEntities } from '../page/page-text.ts'

/** The content of each item of a feed, in one pass. */
export function* feedItems(feed: string): Generator<string> {
  const opening = /<item(?:\s[^>]*)?>/gi
  const closing = /<\/item\s*>/gi
  for (let start = opening.exec(feed); start; start = opening.exec(feed)) {
    closing.lastIndex = opening.lastIndex
    const end = closing.exec(feed)
    if (!end) return
    yield feed.slice(opening.lastIndex, end.index)
    opening.lastIndex = closing.lastIndex
  }
}

/** The text of an item's first element with this name; empty when it has none. */
export function extractRssTagText(item: string, tag: string): string {
  const opening = new RegExp(`<${tag}(?:\\s[^>]*)?>`, 'i').exec(item)
  if (!opening) return ''
  const start = opening.index + opening[0].length
  const end = item.slice(start).search(new RegExp(`</${tag}\\s*>`, 'i'))
  if (end === -1) return ''
  const content = item.slice(start, start + end)
  const section = /^<!\[CDATA\[([\s\S]*)\]\]>$/.exec(content)?.[1]
  return decodeHtmlEntities(section ?? content).trim()
}
