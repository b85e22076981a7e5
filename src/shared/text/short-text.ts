/** A text as long as it fits, with "…" in place of what is left out; words are cut only where little else is left. */
export function shortenToFit(text: string, fits: (text: string) => boolean): string {
  if (fits(text)) return text
  const letters = [...text]
  const short = (length: number) =>
    `${letters
      .slice(0, length)
      .join('')
      .replace(/[\s.,:;·•|–-]+$/, '')}…`
  let length = letters.length - 1
  while (length > 0 && !fits(short(length))) length--
  if (length === 0) return ''
  const wordEnd = letters[length] === ' ' ? length : letters.lastIndexOf(' ', length - 1)
  return short(wordEnd > length / 2 ? wordEnd : length)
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
