import { NEWS_TOPIC_OPTIONS } from '../../shared/index.ts'
import type { AddressesByTopic } from './site-adapters.ts'

export const ALL_TOPICS = NEWS_TOPIC_OPTIONS.map(({ id }) => id).join(' ')

/** All topics but these. */
export const allBut = (...topics: string[]) =>
  ALL_TOPICS.split(' ')
    .filter((topic) => !topics.includes(topic))
    .join(' ')

/**
 * The addresses that a site has for some topics. The star of the pattern stands for the topic's id, or for the
 * words that the site has in its place; a word with a slash at its beginning is a path of its own.
 */
export function addresses(
  pattern: string,
  topics: string,
  ownWords: Readonly<Record<string, string>> = {},
): AddressesByTopic {
  const fill = (word: string) => (word.startsWith('/') ? word : pattern.replace('*', word))
  return Object.fromEntries(
    topics.split(' ').map((topic) => [topic, (ownWords[topic] ?? topic).split(' ').map(fill)]),
  )
}
