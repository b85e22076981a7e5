/*
 * A span that no later pass may touch is replaced by a word that all of them leave alone, and put back at the end.
 */

export interface CustomToken {
  placeholder: string
  replacement: string
}

const PREFIX = 'vxkcusttok'
const CODE_LENGTH = 4
const LETTERS = 26

/** Every placeholder in a text. */
export const PLACEHOLDER_RE = new RegExp(`${PREFIX}[a-z]{${CODE_LENGTH}}z`, 'g')

/** A number as four letters, "aaaa" for 0. */
export function indexToAlphaCode(index: unknown): string {
  let rest = Math.trunc(Number(index)) || 0
  let code = ''
  for (let place = 0; place < CODE_LENGTH; place++) {
    code = String.fromCharCode(97 + (rest % LETTERS)) + code
    rest = Math.floor(rest / LETTERS)
  }
  return code
}

/** The placeholder of the token with this place in its list. */
export const makeCustPlaceholder = (index: number) => `${PREFIX}${indexToAlphaCode(index)}z`

/** Notes a span in the list and answers what stands for it. */
export function hideSpan(tokens: CustomToken[], replacement: string): string {
  const placeholder = makeCustPlaceholder(tokens.length)
  tokens.push({ placeholder, replacement })
  return placeholder
}

/**
 * The text with everything that the tokens stand for. The last token comes first: what it hid may itself hold an
 * earlier one.
 */
export function restoreCustomTokens(text: string, tokens: readonly CustomToken[] | undefined): string {
  if (!tokens?.length) return text
  return tokens.reduceRight(
    // A function, or "$&" in a user's reading would mean something.
    (restored, { placeholder, replacement }) =>
      restored.replace(new RegExp(placeholder, 'gi'), () => replacement),
    String(text ?? ''),
  )
}
