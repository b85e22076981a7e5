/**
 * Asks every address that the program knows of news sites, and lists those without a fresh story: sites move their
 * feeds and sections. Needs the internet. `npm run check:news-sites -- vnexpress.net` asks one site only.
 */

import { isFeed, parseRssOrAtomFeed } from '../src/intake/news/feed.ts'
import { extractArticlesFromListingHtml } from '../src/intake/news/listing.ts'
import { fetchText } from '../src/intake/news/page-fetch.ts'
import { DAY_MS } from '../src/intake/news/publication-date.ts'
import { SITE_ADAPTERS, type SiteAdapter } from '../src/intake/news/site-adapters.ts'
import { explainFailure } from '../src/intake/page/harvest-messages.ts'

const FRESH_DAYS = 7
const TIMEOUT_MS = 10_000

/** What is wrong with an address; nothing when it lists fresh stories. */
async function findFault(url: string, adapter: SiteAdapter): Promise<string | undefined> {
  const domain = adapter.domains[0]!
  try {
    const text = await fetchText(url, TIMEOUT_MS)
    const about = { topicVerified: true, adapter }
    const stories = isFeed(text)
      ? parseRssOrAtomFeed(text, `https://${domain}`, domain, { source: 'rss', ...about })
      : extractArticlesFromListingHtml(text, url, domain, { source: 'listing', ...about })
    if (stories.length === 0) return 'no stories'
    const dates = stories.flatMap(({ publishedAtMs }) => publishedAtMs ?? [])
    const days = Math.floor((Date.now() - Math.max(...dates)) / DAY_MS)
    return dates.length > 0 && days >= FRESH_DAYS ? `newest story ${days} days old` : undefined
  } catch (error) {
    return explainFailure(error, new URL(url))
  }
}

const [wanted = ''] = process.argv.slice(2)
let asked = 0
let faults = 0
for (const adapter of SITE_ADAPTERS.filter(({ domains }) => domains.join(' ').includes(wanted))) {
  const lists = [
    ...Object.values(adapter.rssByTopic),
    ...Object.values(adapter.htmlByTopic),
    adapter.mostViewedRss ?? [],
    adapter.featuredRss ?? [],
    adapter.mostViewedHtml ?? [],
  ]
  const addresses = new Set(
    lists.flat().map((address) => new URL(address, `https://${adapter.domains[0]}`).href),
  )
  // One after the other: no site should take this for an attack.
  for (const url of addresses) {
    const fault = await findFault(url, adapter)
    asked += 1
    if (!fault) continue
    faults += 1
    console.log(`${url}  ${fault}`)
  }
}
console.log(`${asked} addresses asked, ${faults} without a fresh story`)
