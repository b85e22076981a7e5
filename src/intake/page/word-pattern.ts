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

/** The same, standing alone between characters that are no letters or digits of any script. */
export const wholeWord = (pattern: string) => `(?<![\\p{L}\\p{N}])${pattern}(?![\\p{L}\\p{N}])`
