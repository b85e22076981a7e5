import { anyOf, hasMarkedLetter } from '../../shared/index.ts'
import { decodeHtmlEntities } from '../page/page-text.ts'
import { EMPTY_PAIRS, EMPTY_SYLLABLES, LINKING_SYLLABLES, VIETNAMESE_STOPWORDS } from './empty-words.ts'
import { ACRONYM_KEEP_TOKENS } from './generic-words.ts'
import { isVietnameseSyllable } from './plain-words.ts'

/** Whether a Vietnamese syllable leans on the word behind it. */
export function isLinkingSyllable(word: string): boolean {
  const syllable = word.toLowerCase()
  return VIETNAMESE_STOPWORDS.has(syllable) || LINKING_SYLLABLES.has(syllable)
}

const OUTLET_NAMES = [
  ...['tuổi trẻ', 'thanh niên', 'dân trí', 'lao động', '24h', 'vtv', 'vov', 'vnexpress', 'vietnamnet'],
]
const OUTLET_SUFFIX = new RegExp(`\\s[-|–—]\\s${anyOf(OUTLET_NAMES)}.*$`, 'isu')

/** A headline as a search: without addresses, the outlet at its end and signs, cut to its first words. */
export function buildNewsSearchQuery(headline: string | undefined, maxWords = 11): string {
  return decodeHtmlEntities(headline ?? '')
    .normalize('NFC')
    .replace(/https?:\/\/[^\s"'<>]*/gi, ' ')
    .replace(OUTLET_SUFFIX, '')
    .replace(/[<>:"/\\|?*[\]()]+/g, ' ')
    .trim()
    .split(/\s+/)
    .slice(0, maxWords)
    .join(' ')
}

/** All words of a text, in small letters. */
const wordsOf = (text: string): string[] =>
  decodeHtmlEntities(text)
    .normalize('NFC')
    .toLowerCase()
    .match(/[\p{L}\p{N}]+/gu) ?? []

/** The words of a text that tell its topic. */
const extractSignificantTopicTokens = (text: string): Set<string> =>
  new Set(
    wordsOf(text).filter(
      (word) => !VIETNAMESE_STOPWORDS.has(word) && (word.length >= 3 || ACRONYM_KEEP_TOKENS.has(word)),
    ),
  )

/** The words of a text's topic that another has, too. */
export function sharedTopicWords(reference: string, candidate: string): string[] {
  const known = extractSignificantTopicTokens(candidate)
  return [...extractSignificantTopicTokens(reference)].filter((word) => known.has(word))
}

/** The neighbouring syllables of a Vietnamese text that both say something, such as "nước lũ". */
function tellingPairs(text: string): Set<string> {
  const words = wordsOf(text)
  const isTelling = (word: string) =>
    !isLinkingSyllable(word) && !EMPTY_SYLLABLES.has(word) && /\p{L}/u.test(word)
  const pairs = words.slice(1).flatMap((word, place) => {
    const pair = `${words[place]} ${word}`
    return isTelling(words[place]!) && isTelling(word) && !EMPTY_PAIRS.has(pair) ? [pair] : []
  })
  return new Set(pairs)
}

/**
 * Whether a text is about another's topic. Two Vietnamese ones share two neighbouring syllables, since single ones
 * stand in many words, or two names; all others share two words of the topic, or its only one.
 */
export function hasStrongTopicOverlap(reference: string, candidate: string): boolean {
  const shared = sharedTopicWords(reference, candidate)
  const pairs = tellingPairs(reference)
  if (pairs.size === 0 || !hasMarkedLetter(reference) || !hasMarkedLetter(candidate))
    return shared.length >= Math.min(2, extractSignificantTopicTokens(reference).size)
  const known = tellingPairs(candidate)
  const isName = (word: string) => /\p{L}/u.test(word) && !isVietnameseSyllable(word)
  return [...pairs].some((pair) => known.has(pair)) || shared.filter(isName).length >= 2
}
