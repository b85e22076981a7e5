import { withNamedEntries } from '../../shared/index.ts'
import { linesOf, withoutPhotoCredit, withoutPromos } from './boilerplate.ts'
import { isFinished, withoutAuthor, withoutSignatures } from './signature.ts'

/* The text of an article that somebody copied out of a page: its headline, captions and calls stand among the lines. */

const READ_MORE_RE = /^\P{L}*(?:xem|đọc) thêm\P{L}*$/iu

/** Copied lines without the headlines of other articles, which follow "Xem thêm:" until the story goes on. */
function withoutOtherHeadlines(lines: readonly string[]): string[] {
  let isOther = false
  return lines.filter((line) => {
    isOther = READ_MORE_RE.test(line) || (isOther && !isFinished(line))
    return !isOther
  })
}

/** "… do cà phê không? (Minh Hà, Hải Phòng)" */
const SENDER_RE = /(?<=[.!?…]["”]?)\s*\(\p{Lu}[^().!?]{1,60}\)$/u
/** "Minh Hà, 52 tuổi, Hải Phòng." */
const SENDER_LINE_RE = /^\p{Lu}\p{L}*(?:[ ,]+(?:\p{Lu}\p{L}*|\d+ tuổi)){1,7}\.?$/u

/** The lines without who sent a question; the listener would take the name for that of who answers. */
const withoutSenders = (lines: readonly string[]) =>
  lines
    .filter((line, index) => !(SENDER_LINE_RE.test(line) && lines[index - 1]?.endsWith('?')))
    .map((line) => line.replace(SENDER_RE, ''))

const LONGEST_CAPTION = 250

/** The lines without captions, which end with who took the photo; a whole article may stand on one line with one. */
const withoutCaptions = (lines: readonly string[]) =>
  lines.flatMap((line) => {
    const uncredited = withoutPhotoCredit(line)
    return uncredited !== line && line.length <= LONGEST_CAPTION ? [] : uncredited
  })

/** The text of a copied article without what the site added to it. */
export function cleanPastedArticle(text: string): string {
  const lines = withoutPromos(withoutOtherHeadlines(linesOf(text)))
  const story = withoutSignatures(withoutCaptions(lines))
  return withNamedEntries(withoutAuthor(withoutSenders(story))).join('\n')
}
