/** "<" with a digit behind it compares two numbers, as in "điểm < 5 hoặc > 9", and is no tag. */
const TAG_RE = /<(?!\s*\d)[^>]*>/g
const CLOSING_TAG_PIECE_RE = /<\/[\w-]+>?/g
const OPENING_TAG_PIECE_RE = /<[a-z][\w-]*>?(?=\s|$)/gi
const HIGHLIGHT_RE = /<hl\b[^>]*>(.*?)<\/hl>/is

const SOURCE_WITH_ADDRESS_RE = /(?:^|\s)(?:link\s*)?(?:nguồn|source)\s*[:：-]\s*https?:\/\/\S*/gi
const SOURCE_LABEL_RE = /^(?:link\s*)?(?:nguồn|source)\s*[:：-]\s*/i
const ADDRESS_RE = /https?:\/\/[^\s"'<>]+/gi
/** With this many other characters a text says enough without its addresses. */
const TELLING_TEXT_CHARS = 12
const LONGEST_TITLE = 72
const BULLET_RE = /^\s*[*•–-]\s+/

interface HeadlineMarkupParts {
  plainText: string
  highlightPhrase: string | null
}

/** A text in one line with single blanks. */
export function collapseBlanks(text: string): string {
  return text.replace(/\s+/g, ' ').trim()
}

/** The first characters of a text, without half an emoji at the end. */
export function firstChars(text: string, count: number): string {
  return text.slice(0, count).replace(/[\uD800-\uDBFF]$/, '')
}

/** A text of at most so many characters; a longer one ends at a whole word, with a sign that it was cut. */
export function shortenToWords(text: string, most: number): string {
  if (text.length <= most) return text
  const words = firstChars(text, most).replace(/\s+\S*$/, '')
  return `${words.replace(/[\s.,;:!?]+$/, '')}…`
}

/** A project's title, which also runs through the news ticker. */
export function shortenTitle(text: string): string {
  return shortenToWords(text, LONGEST_TITLE - 1)
}

/** A text with a blank in place of every tag. */
export function tagsToBlanks(text: string): string {
  return text.replace(TAG_RE, ' ')
}

/** A text without tags and without pieces of broken ones. */
export function stripMarkupArtifacts(text: string): string {
  return collapseBlanks(
    text.replace(TAG_RE, '').replace(CLOSING_TAG_PIECE_RE, '').replace(OPENING_TAG_PIECE_RE, ''),
  )
}

/** A text with the few HTML entities that headlines hold put into plain characters. */
export function decodeBasicHeadlineEntities(text: string): string {
  return text
    .replace(/&nbsp;/gi, ' ')
    .replace(/&amp;/gi, '&')
    .replace(/&quot;/gi, '"')
    .replace(/&#39;|&apos;/gi, "'")
}

/** A marked headline's plain text and its first marked phrase. */
export function sanitizeHeadlineMarkup(text: unknown): HeadlineMarkupParts {
  const decoded = collapseBlanks(decodeBasicHeadlineEntities(String(text ?? '')))
  const phrase = stripMarkupArtifacts(HIGHLIGHT_RE.exec(decoded)?.[1] ?? '')
  return { plainText: stripMarkupArtifacts(decoded), highlightPhrase: phrase || null }
}

/** A title, headline or spoken line without source notes and web addresses; the fallback when nothing is left. */
export function sanitizeHeadlineOrTitle<F>(text: unknown, fallback: F): string | F {
  return collapseBlanks(withoutSources(String(text ?? ''))) || fallback
}

/** The lines of a body text, cleaned like a title, each in one piece. */
export function cleanBodyLines(text: unknown): string[] {
  const lines = withoutSources(String(text ?? '').replace(/\r/g, '\n')).split('\n')
  return lines.map((line) => collapseBlanks(line.replace(BULLET_RE, ''))).filter((line) => line !== '')
}

function withoutSources(raw: string): string {
  const text = raw.trim().replace(SOURCE_WITH_ADDRESS_RE, ' ').replace(SOURCE_LABEL_RE, '').trim()
  if (/^https?:\/\/\S+$/i.test(text)) return slugTitle(text)
  const saysEnough = text.replace(ADDRESS_RE, '').trim().length >= TELLING_TEXT_CHARS
  return text
    .replace(ADDRESS_RE, (address) => (saysEnough ? '' : slugTitle(address)))
    .replace(/\(\s*\)|\[\s*\]/g, ' ')
}

/** The words in the last part of an address; empty when it names nothing. */
function slugTitle(address: string): string {
  if (!URL.canParse(address)) return ''
  const segment = new URL(address).pathname.split('/').findLast((part) => part !== '') ?? ''
  const words = segment
    .replace(/\.(?:html?|php|aspx?|jsp)$/i, '')
    .replace(/-\d{5,}$/, '')
    .replace(/[-_]+/g, ' ')
  const title = collapseBlanks(words)
  return title.length >= 4 ? title : ''
}
