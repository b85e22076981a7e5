import {
  errorText,
  type QueueJob,
  resolveJobWorkspaceMode,
  type SourceBundle,
} from '../../../shared/index.ts'
import { type HarvestedArticleEntry, tell, useLumetraStore } from '../../store/index.ts'
import { executeHarvestOnlyPreview, inArticles } from '../../workflows/index.ts'

const addressKey = (address: string) => address.trim().toLowerCase()

/** The addresses that no article job waits for yet. */
function addressesNotWaiting(urls: string[], queue: QueueJob[]): string[] {
  const waiting = new Set(
    queue
      .filter(
        (job) =>
          job.sourceType === 'url' && job.status === 'idle' && resolveJobWorkspaceMode(job) === 'article',
      )
      .map((job) => addressKey(job.sourceInput)),
  )
  return urls.filter((url) => !waiting.has(addressKey(url)))
}

const NOT_REACHED = 'Chưa tải được bài này. Mở mục rồi bấm “Tạo Kịch Bản & Voice” để thử lại.'

function fileArticles(
  urls: string[],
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
  const added = inArticles(() => {
    const studio = useLumetraStore.getState()
    const fetched = entries.length ? studio.addBatchHarvestedArticles(entries).addedCount : 0
    const links = addressesNotWaiting(failed, useLumetraStore.getState().queue)
    const added = links.length ? studio.addBatchUrlsFromMultiline(links.join('\n')) : 0
    studio.noteFailedLinks(new Map(failed.map((url) => [url, reasons.get(url) || NOT_REACHED])))
    return fetched + added
  })
  if (failed.length) {
    tell(
      entries.length ? 'success' : 'info',
      `Đã thêm ${added} bài (${entries.length} tải đủ nội dung/ảnh, ${failed.length} link lưu chờ thử lại khi chạy).`,
      `Added ${added} items (${entries.length} fetched full text/photos, ${failed.length} queued as links).`,
    )
  } else {
    tell(
      'success',
      `Đã tải đủ nội dung & ảnh của ${entries.length} bài viết vào danh sách!`,
      `Fetched full text & photos for ${entries.length} articles into the queue!`,
    )
  }
}

/** Reads the articles behind the addresses and files them in the queue; answers why nothing was added, if so. */
export async function fetchArticles(urls: string[]): Promise<string> {
  try {
    const { items } = await window.lumetraApi.batchHarvestArticles({
      articles: urls.map((url, index) => ({ url, title: `Bài viết #${index + 1}` })),
      autoScanOcr: false,
      enrichRelatedWeb: false,
      concurrency: 5,
    })
    const bundles = new Map(
      items.flatMap((item) => (item.ok && item.bundle ? [[item.url, item.bundle]] : [])),
    )
    const reasons = new Map(items.map((item) => [item.url, item.errorMessage ?? '']))
    fileArticles(urls, bundles, reasons)
    return ''
  } catch (error) {
    return errorText(error)
  }
}

/** Reads one article, which then opens, or several; answers why nothing was added, if so. */
export async function fetchSources(urls: string[]): Promise<string> {
  if (urls.length > 1) return fetchArticles(urls)
  const { ok, message } = await executeHarvestOnlyPreview({ urlOverride: urls[0] })
  return ok ? '' : message
}
