/** Opening marks with those that close them. */
const MARKS: ReadonlyMap<string, string> = new Map([
  ['"', '"'],
  ['“', '”'],
  ['«', '»'],
  ['»', '«'],
  ['„', '“'],
  ['「', '」'],
  ['『', '』'],
])

/** The mark of the quote that is open behind a text, which may have begun inside of one; empty when none is. */
export function openQuote(text: string, before = ''): string {
  let open = before
  for (let place = 0; place < text.length; place++) {
    const letter = text[place]!
    if (open !== '') {
      if (letter === MARKS.get(open) || letter === '”') open = ''
    } else if (MARKS.has(letter)) {
      // 6,1" is a length, and French quotes end with the mark that begins German ones.
      const isLength = letter === '"' && /\d/.test(text[place - 1] ?? '')
      const isEnd = letter === '»' && !/\p{L}/u.test(text[place + 1] ?? '')
      if (!isLength && !isEnd) open = letter
    }
  }
  return open
}

/** A text with the mark that a quote lacks at its end or, when it began before, at its beginning. */
export function withQuoteMarks(text: string, before = ''): string {
  return before + text + (MARKS.get(openQuote(text, before)) ?? '')
}

const ONLY_END_RE = /^[^"“”«»„「」『』]*[^\s\d(["“”«»„「」『』](["”»」』])(?![\p{L}\p{N}])/u

/** The opening mark of a quote that a text only ends, because it began before it; empty when there is none. */
export function quoteBefore(text: string): string {
  const end = ONLY_END_RE.exec(text)?.[1]
  return [...MARKS].find(([, closing]) => closing === end)?.[0] ?? ''
}
