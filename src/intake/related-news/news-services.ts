import { Markup } from '../news/markup.ts'
import type { SearchServices } from '../search-services.ts'

/* The services that search the news. Each answers the items of its feed, and none when it fails. */

const FEED_TIMEOUT_MS = 6000

async function itemsOf(services: SearchServices, address: string, language: string): Promise<Markup[]> {
  const headers = { 'Accept-Language': language }
  const feed = await services.ask(address, { timeoutMs: FEED_TIMEOUT_MS, headers })
  return Array.from(Markup.ofFeed(feed ?? '').elements('item'), ({ inside }) => inside)
}

/** Articles with their descriptions and pictures. */
export const searchArticles = (services: SearchServices, query: string) =>
  itemsOf(
    services,
    `https://www.bing.com/news/search?q=${encodeURIComponent(query)}&format=rss`,
    'vi-VN,vi;q=0.9,en;q=0.6',
  )

/** The same in English. */
export const searchEnglishArticles = (services: SearchServices, query: string) =>
  itemsOf(
    services,
    `https://www.bing.com/news/search?q=${encodeURIComponent(query)}&format=rss&setlang=en&cc=US`,
    'en-US,en;q=0.9,vi;q=0.5',
  )

/** Headlines only: their links lead nowhere by themselves. */
export const searchHeadlines = (services: SearchServices, query: string) =>
  itemsOf(
    services,
    `https://news.google.com/rss/search?q=${encodeURIComponent(query)}&hl=vi&gl=VN&ceid=VN:vi`,
    'vi-VN,vi;q=0.9',
  )
