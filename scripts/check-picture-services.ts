/**
 * Asks each service for pictures and news once, and tells how much could be read from its answer. It needs the
 * internet: `npm run check:picture-services -- "lũ lụt Quảng Ninh"`.
 */
import {
  searchArticles,
  searchEnglishArticles,
  searchHeadlines,
} from '../src/intake/related-news/news-services.ts'
import {
  searchImagePage,
  searchOpenLicences,
  searchWikiMedia,
} from '../src/intake/scene-pictures/image-services.ts'
import { SearchServices } from '../src/intake/search-services.ts'

const query = process.argv[2] ?? 'Hà Nội metro'
const page = { query, offset: 1, isVietnamese: true }
const searches: [name: string, search: (services: SearchServices) => Promise<unknown[]>][] = [
  ['image search', (services) => searchImagePage(services, page)],
  ['image search, large photos', (services) => searchImagePage(services, { ...page, onlyLargePhotos: true })],
  ['open licences', (services) => searchOpenLicences(services, query)],
  ['wiki media', (services) => searchWikiMedia(services, query)],
  ['news search', (services) => searchArticles(services, query)],
  ['news search in English', (services) => searchEnglishArticles(services, query)],
  ['headlines', (services) => searchHeadlines(services, query)],
]
for (const [name, search] of searches) {
  const { length } = await search(new SearchServices())
  console.log(`${length > 0 ? 'ok  ' : 'NONE'} ${String(length).padStart(3)}  ${name}`)
}
