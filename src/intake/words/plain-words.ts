import { foldLower, stripTags } from '../../shared/index.ts'
import { decodeHtmlEntities } from '../page/page-text.ts'
import { KNOWN_BRAND_TOKENS } from './brands.ts'
import { ACRONYM_KEEP_TOKENS, FOLDED_GENERIC_STOPWORDS } from './generic-words.ts'

/** A text as patterns expect it: entities decoded, letters composed, no tags, one line. */
export const plainText = (text: string | undefined) =>
  stripTags(decodeHtmlEntities(text ?? '').normalize('NFC'))

/** A text without entities and marks, in small letters. */
export const foldAccentsLower = (text: string | undefined) => foldLower(decodeHtmlEntities(text ?? ''))

/** The runs of plain letters and digits in a text, folded, in their order. */
export const foldedWords = (text: string | undefined): string[] =>
  foldAccentsLower(text).match(/[a-z\d]+/g) ?? []

/** A text with its tone marks where most put them: "hòa" for "hoà". */
export const usualTones = (text: string): string =>
  text
    .normalize('NFD')
    .replace(/(?<=o)([ae])([\u0300\u0301\u0303\u0309\u0323])(?![\p{L}\p{M}])/giu, '$2$1')
    .replace(/(?<=(?<!q)u)(y)([\u0300\u0301\u0303\u0309\u0323])(?![\p{L}\p{M}])/giu, '$2$1')
    .normalize('NFC')

const SHORT_BUT_NAMES = /^[a-z]\d+|\d+[a-z]+$/

/** The folded words of a text that can tell its subject, each once. */
export function extractFoldedTokens(text: string | undefined): Set<string> {
  const isTelling = (word: string) =>
    !FOLDED_GENERIC_STOPWORDS.has(word) &&
    (word.length >= 3 ||
      ACRONYM_KEEP_TOKENS.has(word) ||
      KNOWN_BRAND_TOKENS.has(word) ||
      SHORT_BUT_NAMES.test(word))
  return new Set(foldedWords(text).filter(isTelling))
}
