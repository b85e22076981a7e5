import { readAttributes, type Tag, textBetween } from '../page/html-tags.ts'
import { extractMetaTag } from '../page/page-text.ts'

const ISO_DATE = /(?:19|20)\d{2}-\d{2}-\d{2}/
const WRITTEN_DATE = /(?<!\d)(\d{1,2})[/-](\d{1,2})[/-](20\d{2})(?!\d)/

/** The date in a text, the day before the month; nothing when it holds none. */
function readDate(text: string): string | undefined {
  const iso = ISO_DATE.exec(text)
  if (iso) return iso[0]
  const [, first, second, year] = WRITTEN_DATE.exec(text) ?? []
  if (!first || !second) return undefined
  return (Number(second) > 12 ? [second, first, year] : [first, second, year]).join('/')
}

/** What the first `time` element of a page says. */
function shownTime(html: string, tags: readonly Tag[]): string[] {
  const opening = tags.findIndex((tag) => tag.name === 'time' && !tag.isClosing)
  if (opening === -1) return []
  const attributes = readAttributes(html.slice(tags[opening]!.start, tags[opening]!.end))
  // Sites keep it in "datetime", "content" or names of their own.
  const closing = tags.findIndex((tag, index) => index > opening && tag.name === 'time')
  const written = closing === -1 ? '' : textBetween(html, tags, opening, closing)
  return [...attributes.map(({ value }) => value), written]
}

/** The day an article appeared, as its page tells it; empty when the page names none. */
export function publishedDate(html: string, tags: readonly Tag[], inData: string): string {
  const named = [
    extractMetaTag(html, 'property', 'article:published_time'),
    extractMetaTag(html, 'name', 'article:published_time'),
    extractMetaTag(html, 'itemprop', 'datePublished'),
    inData,
    extractMetaTag(html, 'name', 'pubdate'),
    extractMetaTag(html, 'name', 'date'),
    ...shownTime(html, tags),
  ]
  const dates = named.map(readDate).filter((date) => date !== undefined)
  return dates[0] ?? readDate(/\b\d{1,2}\/\d{1,2}\/20\d{2}\b/.exec(html)?.[0] ?? '') ?? ''
}
