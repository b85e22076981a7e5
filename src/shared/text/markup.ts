/**
 * A tag begins only where a letter, or "/" and a letter, follows the "<".
 * Plain comparisons such as "điểm < 5 hoặc > 9" are no tags and stay.
 */
export const MARKUP_TAG_RE = /<\/?[a-z][^>]*>/gi

/** Text without tags and line breaks, for labels and the ticker. */
export function stripHighlightMarkers(text: string | null | undefined): string {
  return String(text ?? '')
    .replace(/[\r\n]+/g, ' ')
    .replace(MARKUP_TAG_RE, '')
    .replace(/\s+/g, ' ')
    .trim()
}

/** A caption without its tags, each of which parts two words. */
export function stripTags(raw: string | null | undefined): string {
  return String(raw ?? '')
    .replace(MARKUP_TAG_RE, ' ')
    .replace(/\s+/g, ' ')
    .trim()
}
