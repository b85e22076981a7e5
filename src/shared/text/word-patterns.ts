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

/** What parts two words; the blank within "12 400" does not. */
export const WORD_GAP = '\\s+(?!\\s|(?<=(?<!\\d)\\d{1,3}\\s)\\d{3}(?!\\d))'

/** A phone number among other words. */
export const PHONE_NUMBER = /\+?\d(?:[\s.-]?\d){7,}/
