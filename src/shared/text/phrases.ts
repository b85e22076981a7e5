/**
 * A pattern that finds any of the phrases as whole words, in any letter case. Each phrase is the source
 * of a regular expression. \b would not do: it takes Vietnamese letters for word borders.
 */
export function phrasePattern(phrases: readonly string[]): RegExp {
  return new RegExp(`(?<![\\p{L}\\p{M}\\p{N}_])(?:${phrases.join('|')})(?![\\p{L}\\p{M}\\p{N}_])`, 'iu')
}
