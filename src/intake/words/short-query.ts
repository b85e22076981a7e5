import { isLinkingSyllable } from './topic-words.ts'

/** Of a picture query; a search drops what is behind them. */
export const MOST_QUERY_WORDS = 9
const MOST_SUBJECT_WORDS = 5

const isCapitalised = (word: string | undefined) => /^\p{Lu}/u.test(word ?? '')

/** Whether a text that ends here would end inside a name or with a word that leans on the next, such as "không". */
function isTornAt(words: readonly string[], end: number): boolean {
  const [last, next] = [words[end - 1], words[end]]
  if (last === undefined || next === undefined) return false
  const hasNames = words.some((word) => /^\p{Ll}/u.test(word))
  return isLinkingSyllable(last) || (hasNames && isCapitalised(last) && isCapitalised(next))
}

/** The first words of a text, as many as there is room for. */
export function shortenQuery(text: string, mostWords: number): string {
  const words = text.split(' ')
  let end = mostWords
  while (isTornAt(words, end)) end -= 1
  return words.slice(0, end || mostWords).join(' ')
}

/** What a text begins with: three words, or as many more as belong to them. */
export function subjectOfTitle(title: string): string {
  const words = title.split(' ')
  let end = 3
  while (end < MOST_SUBJECT_WORDS && isTornAt(words, end)) end += 1
  return words.slice(0, end).join(' ')
}

/** What a picture shows, behind as much of its story as there is room for. */
export function ofStory(story: string, subject: string): string {
  const behind = subject.split(' ').length
  return `${shortenQuery(story, MOST_QUERY_WORDS - behind)} ${subject}`
}
