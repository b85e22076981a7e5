/** "<" with a digit behind it compares two numbers, as in "điểm < 5 hoặc > 9", and is no tag. */
const TAG_RE = /<(?!\s*\d)[^>]*>/g
const CLOSING_TAG_PIECE_RE = /<\/[\w-]+>?/g
const OPENING_TAG_PIECE_RE = /<[a-z][\w-]*>?(?=\s|$)/gi
const HIGHLIGHT_RE = /<hl\b[^>]*>(.*?)<\/hl>/is

interface HeadlineMarkupParts {
  plainText: string
  highlightPhrase: string | null
}

/** A text in one line with single blanks. */
export function collapseBlanks(text: string): string {
  return text.replace(/\s+/g, ' ').trim()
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
