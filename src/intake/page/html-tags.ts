/*
 * A page as the flat list of its tags, found in one pass. Everything that is read out of a page works on
 * positions in this list, so that even broken pages cost no more than their length.
 */

export interface Tag {
  /** Lower case; `COMMENT` for comments and declarations, `CUT` for a part that was left out. */
  name: string
  isClosing: boolean
  start: number
  /** The position after the tag. */
  end: number
}

const COMMENT = '!'
export const CUT = '#cut'
/** What stands inside these is no markup. */
const RAW_ELEMENTS = new Set(['script', 'style', 'textarea'])
const INLINE_ELEMENTS = new Set(
  'a abbr b big cite code del em font i ins mark q s small span strike strong sub sup u wbr'.split(' '),
)
const QUOTES = ['"', "'"]
/** Reading takes time for each tag and letter, and everything else waits. Honest pages have a third of this. */
const MOST_TAGS = 15_000
const MOST_TEXT_CHARS = 400_000

/** The position after a tag; a ">" inside a quoted value does not end it. -1 when it never ends. */
export function findTagEnd(html: string, from: number): number {
  for (let at = from; at < html.length; at += 1) {
    const character = html[at]
    if (character === '>') return at + 1
    if (character !== '=') continue
    let value = at + 1
    while (' \t\r\n'.includes(html[value] ?? 'none')) value += 1
    const quote = html[value]
    if (quote === undefined || !QUOTES.includes(quote)) continue
    const closing = html.indexOf(quote, value + 1)
    if (closing !== -1) at = closing
  }
  return -1
}

/** The tags of a page in their order, all or so many of them. */
export function scanTags(html: string, most = Number.POSITIVE_INFINITY): Tag[] {
  const opening = /<(?:(!--)|[!?]|(\/?)([a-z][a-z\d:-]*))/gi
  const tags: Tag[] = []
  const neverEnds = new Set<string>()
  for (let found = opening.exec(html); found && tags.length < most; found = opening.exec(html)) {
    const [text, comment, slash, rawName] = found
    const start = found.index
    if (comment) {
      const close = neverEnds.has(COMMENT) ? -1 : html.indexOf('-->', start + text.length)
      if (close === -1) neverEnds.add(COMMENT)
      else {
        opening.lastIndex = close + 3
        tags.push({ name: COMMENT, isClosing: false, start, end: close + 3 })
      }
      continue
    }
    const end = findTagEnd(html, start + text.length)
    if (end === -1) break
    const name = rawName?.toLowerCase() ?? COMMENT
    tags.push({ name, isClosing: slash === '/', start, end })
    opening.lastIndex = end
    if (slash || !RAW_ELEMENTS.has(name) || neverEnds.has(name)) continue
    const close = new RegExp(`</${name}`, 'gi')
    close.lastIndex = end
    const closing = close.exec(html)
    if (closing) opening.lastIndex = closing.index
    else neverEnds.add(name)
  }
  return tags
}

/** A page up to where it has more tags or text than any honest one. Scripts don't count as text, but for the page's own data. */
export function cutEndlessPage(html: string): string {
  const tags = [{ name: '', isClosing: false, start: 0, end: 0 }, ...scanTags(html, MOST_TAGS)]
  const end = tags.length > MOST_TAGS ? tags.at(-1)!.end : html.length
  let left = MOST_TEXT_CHARS
  for (const [index, tag] of tags.entries()) {
    const isData = html.slice(tag.start, tag.end).includes('ld+json')
    if (RAW_ELEMENTS.has(tag.name) && !tag.isClosing && !isData) continue
    const next = tags[index + 1]?.start ?? end
    left -= next - tag.end
    if (left < 0) return html.slice(0, next + left)
  }
  return html.slice(0, end)
}

const isSelfClosing = (html: string, tag: Tag) => html[tag.end - 2] === '/'

/**
 * Leaves out comments and the named elements, each up to the next closing tag of its name. Of elements that
 * `keepsContent` names only the tags go.
 */
export function cutElements(
  html: string,
  tags: readonly Tag[],
  names: ReadonlySet<string>,
  keepsContent: (opening: number, closing: number) => boolean = () => false,
): Tag[] {
  const nextClosing = new Int32Array(tags.length).fill(-1)
  const latest = new Map<string, number>()
  for (let index = tags.length - 1; index >= 0; index -= 1) {
    const { name, isClosing } = tags[index]!
    if (!names.has(name)) continue
    if (isClosing) latest.set(name, index)
    else nextClosing[index] = latest.get(name) ?? -1
  }
  const left: Tag[] = []
  for (let index = 0; index < tags.length; index += 1) {
    const tag = tags[index]!
    const cut = { name: CUT, isClosing: false, start: tag.start, end: tag.end }
    const closing = nextClosing[index]!
    if (tag.name === COMMENT) left.push(cut)
    else if (!names.has(tag.name) || tag.isClosing) left.push(tag)
    else if (isSelfClosing(html, tag) || closing === -1 || keepsContent(index, closing)) left.push(cut)
    else {
      left.push({ ...cut, end: tags[closing]!.end })
      index = closing
    }
  }
  return left
}

/** For each opening tag the index of the tag that closes its element; -1 when none does. */
export function matchClosings(html: string, tags: readonly Tag[]): Int32Array {
  const closings = new Int32Array(tags.length).fill(-1)
  const open = new Map<string, number[]>()
  for (const [index, tag] of tags.entries()) {
    const waiting = open.get(tag.name)
    if (tag.isClosing) {
      const opening = waiting?.pop()
      if (opening !== undefined) closings[opening] = index
    } else if (isSelfClosing(html, tag)) closings[index] = index
    else if (waiting) waiting.push(index)
    else open.set(tag.name, [index])
  }
  return closings
}

/** What stands in place of a tag in plain text: nothing inside a line, where it may part the letters of a word. */
export const gapOf = (tag: Tag) => (INLINE_ELEMENTS.has(tag.name) ? '' : ' ')

/** The raw text between two tags of the list. */
export function textBetween(html: string, tags: readonly Tag[], from: number, to: number): string {
  const pieces: string[] = []
  for (let index = from; index < to; index += 1) {
    const next = tags[index + 1]
    pieces.push(html.slice(tags[index]!.end, next?.start ?? html.length), next ? gapOf(next) : '')
  }
  return pieces.join('')
}

export interface Attribute {
  name: string
  value: string
}

/** The attributes of an opening tag in their order, as they are written. */
export function readAttributes(tag: string): Attribute[] {
  const pattern = /([^\s"'<>/=]+)(?:\s*=\s*(?:"([^"]*)"|'([^']*)'|([^\s"'>]+)))?/g
  pattern.lastIndex = /^<[^\s/>]*/.exec(tag)?.[0].length ?? 0
  return Array.from(tag.matchAll(pattern), ([, name = '', double, single, bare]) => ({
    name: name.toLowerCase(),
    value: double ?? single ?? bare ?? '',
  }))
}

/** The first value of an attribute; "data-id" counts as "id" too. */
export function attributeValue(attributes: readonly Attribute[], name: string): string | undefined {
  return attributes.find((attribute) => attribute.name === name || attribute.name.endsWith(`-${name}`))?.value
}
