import { foldLower, hasMarkedLetter } from '../../shared/index.ts'
import { isVietnameseSyllable, usualTones } from '../words/plain-words.ts'

/** In small letters it is the Vietnamese "who", and in "HAI" part of a word; "OpenAI" counts. */
export const MACHINE = /(?<![\p{Lu}\p{N}])A\.?I(?![\p{L}\p{N}])/u

/** A text's words in small letters. Numbers end in a dot, or "2/9" written together would be "29". */
const wordsOf = (text: string): string[] =>
  text
    .toLowerCase()
    .replace(/\d+/g, ' $&. ')
    .match(/\d+\.|[\p{L}\p{M}+&]+/gu) ?? []

/** Two letters are part of many words; two Chinese characters are a word. */
const isShort = (key: string) => /^\p{Script=Latin}{1,2}$/u.test(key)

/** Of foreign names such as "Đắk Lắk" several spellings are in use. */
const spelled = (word: string) => (isVietnameseSyllable(word) ? word : foldLower(word))

/** Whether a word is the one looked for, or a foreign one that holds it: "Vingroup" for "Vin", no "tháng" for "hàng". */
function fits(word: string | undefined, key: string): boolean {
  if (word === undefined || word === key) return word === key
  const isForeign = !/\d/.test(word) && !isVietnameseSyllable(word)
  return isForeign && !isShort(key) && foldLower(word).includes(spelled(key))
}

/** Whether neighbouring words give this one when they are written together. */
function spell(words: readonly string[], key: string): boolean {
  return words.some((_, at) => {
    let end = at
    let length = 0
    while (length < key.length && end < words.length && key.startsWith(words[end]!, length))
      length += words[end++]!.length
    return length === key.length
  })
}

/**
 * Whether a text holds a keyword as the user typed it. Its marks count if she typed any: "mưa" is rain, "mua" to buy.
 * How its parts are joined doesn't: "TPHCM" finds "TP.HCM", "VF8" finds "VF 8" and "oto" finds "ô tô".
 */
export function holdsKeyword(text: string, keyword: string): boolean {
  if (keyword.toLowerCase() === 'ai') return MACHINE.test(text)
  const [written, typed] = [usualTones(text), usualTones(keyword)]
  const isMarked = hasMarkedLetter(written) && hasMarkedLetter(typed)
  const words = wordsOf(isMarked ? written : foldLower(written))
  const keys = wordsOf(isMarked ? typed : foldLower(typed))
  const together = keys.join('')
  return (
    words.some((_, at) => keys.every((key, index) => fits(words[at + index], key))) ||
    (!isVietnameseSyllable(together) && spell(words, together))
  )
}
