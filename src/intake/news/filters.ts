import {
  anyOf,
  hasMarkedLetter,
  NEWS_TIMEFRAME_OPTIONS,
  NEWS_TOPIC_OPTIONS,
  type NewsTopicOption,
} from '../../shared/index.ts'
import { oneLine } from '../page/page-text.ts'
import { PLAIN_PLACES } from '../words/provinces.ts'
import type { NewsCandidate } from './candidates.ts'
import { holdsKeyword, readWords } from './keywords.ts'
import { foldVietnameseText } from './news-text.ts'
import { PAGE_SUFFIX } from './page-rules.ts'
import { DAY_MS } from './publication-date.ts'
import { titleFingerprint } from './site-address.ts'

/** A story at the edge of the period still belongs to it. */
const SLACK_MS = 2 * 60 * 60 * 1000
/** Shorter words of a topic are part of many others: "car" of "career", "ford" of "Old Trafford". */
const SHORTEST_PART = 5
const SECTION_KEYWORDS = 10
const SECTION_NAME_LENGTH = { least: 2, most: 36 }

/** The earliest time that belongs to a period; nothing when all do. */
export function getTimeframeCutoffMs(timeframe: string, nowMs: number): number | undefined {
  const days = NEWS_TIMEFRAME_OPTIONS.find(({ id }) => id === timeframe)?.days
  return days === undefined ? undefined : nowMs - days * DAY_MS - SLACK_MS
}

/** Tells whether a text holds one of a topic's words, which have all the marks that they should have. */
function keywordTest(keywords: readonly string[]): (text: string) => boolean {
  const wanted = keywords.map((keyword) => ({ ...readWords(keyword), isComplete: true }))
  return (text) => {
    const words = readWords(text)
    return wanted.some((keyword) => holdsKeyword(words, keyword, SHORTEST_PART))
  }
}

const testsOf = ({ keywords, slugHints }: NewsTopicOption) => ({
  isInSection: new RegExp(`/${anyOf(slugHints)}(?![a-z\\d])`),
  isSectionPage: new RegExp(`(?<![a-z\\d])${anyOf(slugHints)}\\${PAGE_SUFFIX}`),
  hasKeyword: keywordTest(keywords),
  namesTopic: keywordTest(keywords.slice(0, SECTION_KEYWORDS)),
})
const TOPIC_TESTS = new Map(
  NEWS_TOPIC_OPTIONS.filter(({ id }) => id !== 'all').map((topic) => [topic.id, testsOf(topic)]),
)

/** Whether a link of a homepage leads to a section of the topic. */
export function isTopicSection(path: string, linkText: string, topicId: string): boolean {
  const tests = TOPIC_TESTS.get(topicId)
  if (!tests) return false
  const foldedPath = foldVietnameseText(path)
  if (tests.isInSection.test(foldedPath) || tests.isSectionPage.test(foldedPath)) return true
  const { length } = foldVietnameseText(linkText)
  const isName = length >= SECTION_NAME_LENGTH.least && length <= SECTION_NAME_LENGTH.most
  return isName && tests.namesTopic(linkText)
}

const textOf = ({ title, summary = '' }: NewsCandidate) => `${title} ${summary}`

/** Whether a story belongs to a topic. */
export function matchesTopicKeywords(candidate: NewsCandidate, topicId: string): boolean {
  const tests = TOPIC_TESTS.get(topicId)
  if (!tests || candidate.topicVerified) return true
  return tests.isInSection.test(foldVietnameseText(candidate.url)) || tests.hasKeyword(textOf(candidate))
}

/** Words that are looked for without marks, while others of their letters stand in every second story: "đã", "của". */
const PLAIN_WORDS = new Set(
  'anh cam cua da dao gan hoa kem lan ly ma mai nam nga nho son tai than thi'.split(' '),
)

/** Whether a story holds one of the words that the user typed, if she typed any. */
export function matchesCustomKeywords(candidate: NewsCandidate, keywordFilter = ''): boolean {
  // Who types marks means lipstick by "son", and no "sơn".
  const typesMarks = hasMarkedLetter(keywordFilter)
  const keywords = keywordFilter
    .split(/[,;|]+/)
    .filter((keyword) => oneLine(keyword).length >= 2)
    .map(readWords)
    .filter(({ together }) => together)
  const words = readWords(textOf(candidate))
  const isComplete = (keyword: string) =>
    PLAIN_PLACES.has(keyword) || (typesMarks && PLAIN_WORDS.has(keyword))
  return (
    keywords.length === 0 ||
    keywords.some((keyword) =>
      holdsKeyword(words, { ...keyword, isComplete: isComplete(keyword.words.join(' ')) }),
    )
  )
}

const COMMON_WORDS = new Set(
  'va voi nguoi that cua cho trong khi duoc la the and for from with this'.split(' '),
)

/** The words of a title that say what it is about. */
export function titleTokenSet(title: string): Set<string> {
  return new Set(
    titleFingerprint(title)
      .split(' ')
      .filter((word) => word.length >= 2 && !COMMON_WORDS.has(word)),
  )
}

/** A title made ready to be compared with many others. */
export const prepareTitle = (title: string) => ({
  fingerprint: titleFingerprint(title),
  words: titleTokenSet(title),
})
type PreparedTitle = ReturnType<typeof prepareTitle>

const LONG_FINGERPRINT = 24

/** Whether two prepared titles name the same story. */
export function isSameStory(one: PreparedTitle, other: PreparedTitle): boolean {
  const [first, second] = [one.fingerprint, other.fingerprint]
  if (!first || !second) return false
  const holds = (long: string, short: string) => short.length > LONG_FINGERPRINT && long.includes(short)
  if (first === second || holds(second, first) || holds(first, second)) return true
  const fewest = Math.min(one.words.size, other.words.size)
  if (fewest < 3) return false
  const shared = [...one.words].filter((word) => other.words.has(word)).length
  return shared >= 4 && shared / fewest >= 0.65
}

/** Whether two titles name the same story. */
export function titlesMatchProminence(first: string, second: string): boolean {
  return isSameStory(prepareTitle(first), prepareTitle(second))
}
