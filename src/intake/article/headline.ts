import { type Tag, textBetween } from '../page/html-tags.ts'
import { polishText, readableText } from '../page/page-text.ts'
import { HEADLINE_CLASS_REGEX } from './article-rules.ts'
import { hasClass } from './shown-tags.ts'

/* Which of the texts that a page offers for it is the article's headline. */

export interface HeadlineSources {
  html: string
  tags: readonly Tag[]
  /** The headline that the page names for sharing. */
  shared: string
  /** What the site calls itself: its name, its host. */
  siteNames: readonly string[]
  /** The article's text. */
  text: string
}

const SEPARATOR = /\s+[|–—-]\s|\s*[|–—]/g
const MAX_ENDING_CHARS = 80

/** Letters and digits alone: sites write one headline with different quotes, dashes and blanks. */
const keyOf = (text: string) => text.toLowerCase().replace(/[^\p{L}\p{N}]+/gu, '')
const wordsOf = (text: string) => text.toLowerCase().match(/[\p{L}\p{N}]+/gu) ?? []

/** The texts of all elements of this name, or only of those that are wanted, none of them empty. */
export function textsOf(
  html: string,
  tags: readonly Tag[],
  name: string,
  isWanted: (opening: Tag) => boolean = () => true,
): string[] {
  const texts: string[] = []
  let opening = -1
  for (const [index, tag] of tags.entries()) {
    if (tag.name !== name) continue
    if (!tag.isClosing && opening === -1 && isWanted(tag)) opening = index
    if (!tag.isClosing || opening === -1) continue
    texts.push(polishText(readableText(textBetween(html, tags, opening, index))))
    opening = -1
  }
  return texts.filter((text) => text !== '')
}

function withoutSiteName(title: string, siteNames: readonly string[]): string {
  const names = siteNames.map(keyOf)
  const start = Math.max(0, title.length - MAX_ENDING_CHARS)
  for (const { index } of title.slice(start).matchAll(SEPARATOR))
    if (start + index > 0 && names.includes(keyOf(title.slice(start + index))))
      return title.slice(0, start + index)
  return title
}

/** The headline of an article; empty when the page has none. */
export function chooseHeadline({ html, tags, shared, siteNames, text }: HeadlineSources): string {
  const shown = textsOf(html, tags, 'h1')
  const [title = ''] = textsOf(html, tags, 'title')
  const named = shared || title
  const key = keyOf(named)
  const begun = shown.find((headline) => {
    const own = keyOf(headline)
    return own !== '' && key.startsWith(own) && own.length * 2 > key.length
  })
  if (begun) return begun
  if (shared) return withoutSiteName(shared, siteNames)
  // Old sites show the headline in a box that only its class names.
  const boxed =
    shown.length > 0 ? [] : textsOf(html, tags, 'div', (tag) => hasClass(html, tag, HEADLINE_CLASS_REGEX))
  const told = new Set(wordsOf(text))
  let best = ''
  let bestShare = -1
  for (const candidate of [...shown, ...boxed, withoutSiteName(title, siteNames)]) {
    const words = wordsOf(candidate)
    const share = words.filter((word) => told.has(word)).length / Math.max(1, words.length)
    if (candidate === '' || share <= bestShare) continue
    best = candidate
    bestShare = share
  }
  return best
}
