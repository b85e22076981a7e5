const escaped = (text: string) => text.replace(/[.*+?^${}()|[\]\\/]/g, '\\$&')

/** An alternative of phrases for a pattern: each blank stands for the given joint, "(-)" for a hyphen or none. */
export function anyOf(phrases: readonly string[], joint = '\\s+'): string {
  const one = (phrase: string) =>
    phrase
      .split('(-)')
      .map((part) => part.split(' ').map(escaped).join(joint))
      .join('-?')
  return `(?:${phrases.map(one).join('|')})`
}

/** A pattern that stands alone between characters that are no letters or digits of any script. */
export const wholeWord = (pattern: string) => `(?<![\\p{L}\\p{N}])${pattern}(?![\\p{L}\\p{N}])`

/**
 * A pattern that finds any of the phrases as whole words, in any letter case. Each phrase is the source
 * of a regular expression. \b would not do: it takes Vietnamese letters for word borders.
 */
export function phrasePattern(phrases: readonly string[]): RegExp {
  return new RegExp(`(?<![\\p{L}\\p{M}\\p{N}_])(?:${phrases.join('|')})(?![\\p{L}\\p{M}\\p{N}_])`, 'iu')
}

/** How phone numbers begin: "0912", "024", "+84", "1900". */
const DIALLED_FIRST = '(?:\\+\\d{1,3}|0\\d{1,3}|1[89]00)'
/** What parts two words; the blanks within "12 400" and "0912 345 678" do not. */
export const WORD_GAP = `\\s+(?!\\s|(?<=(?<!\\d)\\d{1,3}\\s)\\d{3}(?!\\d)|(?<=(?<!\\d)${DIALLED_FIRST}(?:\\s\\d{2,4})*\\s)\\d{2,4}\\b)`

/** A phone number among other words. */
export const PHONE_NUMBER = /\+?\d(?:[\s.-]?\d){7,}/
