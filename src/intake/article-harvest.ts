import type { SourceBundle } from '../shared/index.ts'
import { readArticle } from './article-facts.ts'
import { fetchPage } from './page-request.ts'

const DEFAULT_TITLE = 'Bản tin mới'

/** Reads an address as an article. Rejects when there is no page; everything else only makes less of it. */
export async function harvestArticle(address: URL): Promise<SourceBundle> {
  const article = readArticle(await fetchPage(address))
  return {
    ok: true,
    sourceUrl: address.href,
    sourceKind: 'article',
    title: article.title || DEFAULT_TITLE,
    siteName: article.siteName,
    publishedDateText: article.publishedDateText,
    cleanBodyText: article.text || article.title,
    assets: [],
    relatedArticlesCount: 0,
  }
}
