import { MARKUP_TAG_RE } from '../../../shared/index.ts'

/** A run of a headline inside or outside its highlight marks. */
export interface HeadlineSegment {
  text: string
  highlighted: boolean
}

/** A headline without markup, whole or broken; a "<" that opens no tag stays. */
export function stripStrayHeadlineTags(text: string): string {
  return text
    .replace(MARKUP_TAG_RE, '')
    .replace(/<\/[\w-]*>?/g, '')
    .replace(/<[a-z][\w-]*>?(?=\s|$)/gi, '')
}

/** The plain and the highlighted runs of a headline; the spaces between them stay. */
export function parseHeadlineTokens(raw: string | null | undefined): HeadlineSegment[] {
  const text = (raw ?? '').replace(/\s+/g, ' ').trim()
  // The parts between the captured ones are plain.
  return text
    .split(/<hl(?!\w)[^>]*>(.*?)<\/hl>/i)
    .map((part, index) => ({ text: stripStrayHeadlineTags(part), highlighted: index % 2 === 1 }))
    .filter((segment) => segment.text !== '')
}
