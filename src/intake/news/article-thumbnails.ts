import { readBodyUntil, validateSafeRemoteUrl } from '../../host/index.ts'
import { clamp, type DiscoveredArticle } from '../../shared/index.ts'
import { askLikeBrowser, decodePage } from '../page/page-request.ts'
import { extractMetaTag } from '../page/page-text.ts'
import { canonicalizeArticleUrl } from './site-address.ts'
import { isValidArticlePreviewThumbnailUrl } from './thumbnail-address.ts'

const HEADERS = {
  Accept: 'text/html,application/xhtml+xml,application/xml;q=0.9,*/*;q=0.5',
  'Accept-Language': 'vi-VN,en;q=0.9,vi;q=0.8',
}
const MAX_REDIRECTS = 3
/** Pictures are named at the beginning of a page. */
const HEAD_CHARACTERS = 65_536
const MAX_BYTES = 8 * 1024 * 1024
const MAX_ARTICLES = 24
const MAX_WORKERS = 8
const TIME_LIMIT_MS = 3800
const PAGE_TIME_MS = { least: 900, most: 2600 }
const PICTURE_TAGS = [
  ['property', 'og:image'],
  ['property', 'og:image:secure_url'],
  ['name', 'twitter:image'],
  ['name', 'twitter:image:src'],
] as const

/** The head of a page, which is all that is fetched of it. */
async function fetchHead(url: URL, timeoutMs: number): Promise<string> {
  const response = await askLikeBrowser(url, timeoutMs, HEADERS, undefined, MAX_REDIRECTS)
  if (!response.ok) {
    await response.body?.cancel()
    return ''
  }
  const decoder = new TextDecoder()
  let text = ''
  const bytes = await readBodyUntil(response, { maxBytes: MAX_BYTES, timeoutMs }, (chunk) => {
    text += decoder.decode(chunk, { stream: true })
    return text.length >= HEAD_CHARACTERS || /<\/head/i.test(text)
  })
  return decodePage(bytes, response.headers.get('content-type') ?? '')
}

/** The preview picture that an article's own page names. */
export async function fetchArticleHeadThumbnail(
  address: string,
  timeoutMs = PAGE_TIME_MS.most,
): Promise<string | undefined> {
  const url = validateSafeRemoteUrl(address)
  if (!url) return undefined
  // Without the page there is no picture, and the list shows the site's letters.
  const head = await fetchHead(url, timeoutMs).catch(() => '')
  for (const [attribute, value] of PICTURE_TAGS) {
    const found = extractMetaTag(head, attribute, value)
    if (!found) continue
    const picture = canonicalizeArticleUrl(found, url.origin)
    return isValidArticlePreviewThumbnailUrl(picture) ? picture : undefined
  }
  return undefined
}

/** Gives the first articles without a picture the one of their page, as far as a few seconds reach. */
export async function hydrateMissingArticleThumbnails(
  articles: readonly DiscoveredArticle[],
  isCancelled: () => boolean,
): Promise<void> {
  const waiting = articles.filter(({ thumbnailUrl }) => !thumbnailUrl).slice(0, MAX_ARTICLES)
  const deadline = Date.now() + TIME_LIMIT_MS
  const queue = waiting.values()
  const work = async () => {
    while (!isCancelled() && Date.now() < deadline) {
      const { value: article } = queue.next()
      if (!article) return
      const timeoutMs = clamp(deadline - Date.now(), PAGE_TIME_MS.least, PAGE_TIME_MS.most)
      const picture = await fetchArticleHeadThumbnail(article.url, timeoutMs)
      if (picture) article.thumbnailUrl = picture
    }
  }
  await Promise.all(Array.from({ length: Math.min(MAX_WORKERS, waiting.length) }, work))
}
