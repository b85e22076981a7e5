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
const ANY_CASE_PLACEHOLDER_RE = new RegExp(PLACEHOLDER_RE, 'gi')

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

/** The text with everything that the tokens stand for, in whatever letter case a pass has left them. */
export function restoreCustomTokens(text: string, tokens: readonly CustomToken[] | undefined): string {
  if (!tokens?.length) return text
  const places = new Map(tokens.map(({ placeholder }, place) => [placeholder, place]))
  // A hidden span may itself hold an earlier placeholder, never a later one.
  const restore = (hidden: string, end: number): string =>
    hidden.replace(ANY_CASE_PLACEHOLDER_RE, (written) => {
      const place = places.get(written.toLowerCase()) ?? end
      return place < end ? restore(tokens[place]!.replacement, place) : written
    })
  return restore(String(text ?? ''), tokens.length)
}
