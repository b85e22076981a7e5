import { describeMissingPhotos, errorText, type SourceBundle } from '../../shared/index.ts'
import { addressesNotWaiting, type HarvestedArticleEntry, tell, useLumetraStore } from '../store/index.ts'
import { harvestArticles } from './harvest-address.ts'
import { executeHarvestOnlyPreview } from './harvest-preview.ts'
import { type AskedPlace, inAskedArticles, rememberAskedPlace } from './late-articles.ts'
import { isWorking, whileRunning } from './running-work.ts'
import { parseCustomSourceUrls } from './source-addresses.ts'

const NOT_REACHED = 'Chưa tải được bài này. Mở mục rồi bấm “Tạo Kịch Bản & Voice” để thử lại.'

const addressKey = (address: string): string => address.trim().toLowerCase()

function fileArticles(
  asked: AskedPlace,
  urls: string[],
  lines: string[],
  bundles: Map<string, SourceBundle>,
  reasons: Map<string, string>,
): void {
  const entries: HarvestedArticleEntry[] = []
  const failed: string[] = []
  for (const url of urls) {
    const bundle = bundles.get(url)
    if (!bundle) {
      failed.push(url)
      continue
    }
    entries.push({
      bundle,
      article: {
        url: bundle.sourceUrl || url,
        title: bundle.title || url,
        summary: bundle.cleanBodyText.slice(0, 220),
      },
    })
  }
  const added = inAskedArticles(asked, (run, opens) => {
    const fetched = entries.length ? run('addBatchHarvestedArticles', entries, { opens }).addedCount : 0
    const links = addressesNotWaiting(
      useLumetraStore.getState(),
      'article',
      failed.map((url) => lines[urls.indexOf(url)]!),
    )
    return fetched + (links.length ? run('addBatchUrlsFromMultiline', links.join('\n')) : 0)
  })
  useLumetraStore
    .getState()
    .noteFailedLinks(new Map(failed.map((url) => [url, reasons.get(url) || NOT_REACHED])))
  const missing = describeMissingPhotos(...entries.map(({ bundle }) => bundle))
  const note = missing ? { vi: ` ${missing.vi}`, en: ` ${missing.en}` } : { vi: '', en: '' }
  const what = missing
    ? { vi: 'tải nội dung', en: 'text' }
    : { vi: 'tải đủ nội dung/ảnh', en: 'full text/photos' }
  if (failed.length) {
    tell(
      entries.length ? 'success' : 'info',
      `Đã thêm ${added} bài (${entries.length} ${what.vi}, ${failed.length} link lưu chờ thử lại khi chạy).${note.vi}`,
      `Added ${added} items (${entries.length} fetched ${what.en}, ${failed.length} queued as links).${note.en}`,
    )
  } else if (missing) {
    tell(
      'info',
      `Đã tải nội dung của ${entries.length} bài viết vào danh sách.${note.vi}`,
      `Fetched the text of ${entries.length} articles into the queue.${note.en}`,
    )
  } else {
    tell(
      'success',
      `Đã tải đủ nội dung & ảnh của ${entries.length} bài viết vào danh sách!`,
      `Fetched full text & photos for ${entries.length} articles into the queue!`,
    )
  }
}

/** What became of links: why nothing was added, if so, and the project of the one that she wants next. */
export interface FetchedLinks {
  error: string
  projectId?: string
}

/**
 * Reads the articles behind the addresses and files them in the queue; answers the project of the wanted one. One that
 * can't be read is filed by its line, with the words around it.
 */
export async function fetchArticles(
  urls: string[],
  wanted = urls[0] ?? '',
  lines = urls,
): Promise<FetchedLinks> {
  const asked = rememberAskedPlace()
  try {
    const { items } = await harvestArticles({
      articles: urls.map((url, index) => ({ url, title: `Bài viết #${index + 1}` })),
      autoScanOcr: false,
      enrichRelatedWeb: false,
      concurrency: 5,
    })
    const bundles = new Map(
      items.flatMap((item) => (item.ok && item.bundle ? [[item.url, item.bundle]] : [])),
    )
    const reasons = new Map(items.map((item) => [item.url, item.errorMessage ?? '']))
    fileArticles(asked, urls, lines, bundles, reasons)
    const addresses = [wanted, bundles.get(wanted)?.sourceUrl ?? ''].map(addressKey)
    const { queue } = useLumetraStore.getState()
    return { error: '', projectId: queue.find((job) => addresses.includes(addressKey(job.sourceInput)))?.id }
  } catch (error) {
    return { error: errorText(error) }
  }
}

/**
 * Fetches the links of the article box, which is empty then: one article, which opens, or several. Answers the project
 * of the wanted one, or of the first; null when nothing was added, and the box says why.
 */
export async function fetchPastedLinks(wanted?: string): Promise<string | null> {
  const studio = useLumetraStore.getState()
  const { articleLinkDraft: draft, setArticleLinkDraft } = studio
  const { validUrls, validLines } = parseCustomSourceUrls(draft)
  if (!validUrls.length || isWorking(studio)) return null
  setArticleLinkDraft(draft)
  const { error, projectId = null } = await whileRunning('links', '', async (): Promise<FetchedLinks> => {
    if (validUrls.length > 1) return fetchArticles(validUrls, wanted, validLines)
    const one = await executeHarvestOnlyPreview({ urlOverride: validUrls[0], isNewArticle: true })
    return one.ok ? { error: '', projectId: one.projectId } : { error: one.message }
  })
  const now = useLumetraStore.getState().articleLinkDraft
  // What was pasted meanwhile stays.
  if (error) setArticleLinkDraft(now, error)
  else if (now === draft) setArticleLinkDraft('')
  return error ? null : projectId
}
