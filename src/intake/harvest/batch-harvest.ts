import type {
  BatchHarvestArticle,
  BatchHarvestItem,
  BatchHarvestRequest,
  BatchHarvestResult,
  HarvestOptions,
  NewsCrawlProgress,
  SourceBundle,
} from '../../shared/index.ts'
import { clamp, errorText } from '../../shared/index.ts'

const DEFAULT_WORKERS = 5
const MAX_WORKERS = 6

type Harvest = (address: string, options: HarvestOptions) => Promise<SourceBundle>

function usableArticles(request: BatchHarvestRequest): BatchHarvestArticle[] {
  const { articles } = request
  return Array.isArray(articles) ? articles.filter((article) => Boolean(article?.url)) : []
}

function resultForWindow({ url, ok, bundle, errorMessage }: BatchHarvestItem) {
  const assets = bundle?.assets ?? []
  const localThumbnailPath = assets.find(({ kind }) => kind === 'image')?.path
  return {
    url,
    ok,
    mediaCount: assets.length,
    ...(localThumbnailPath && { localThumbnailPath }),
    ...(!ok && { errorMessage }),
  }
}

/**
 * Reads several articles, a few at a time. One that fails does not hold up the others. After a stop no further one
 * is begun; the answer holds those that were.
 */
export async function batchHarvest(
  harvest: Harvest,
  request: BatchHarvestRequest,
  onProgress: (progress: NewsCrawlProgress) => void = () => {},
  isCancelled: () => boolean = () => false,
): Promise<BatchHarvestResult> {
  const articles = usableArticles(request)
  const total = articles.length
  if (total === 0) return { ok: true, totalRequested: 0, successCount: 0, failedCount: 0, items: [] }

  const options: HarvestOptions = {
    autoScanOcr: request.autoScanOcr ?? false,
    enrichRelatedWeb: request.enrichRelatedWeb ?? false,
    preferVideo: false,
    skipEmbeddedVideos: true,
    maxImages: 10,
  }
  const harvestOne = async (url: string): Promise<BatchHarvestItem> => {
    try {
      const bundle = await harvest(url, options)
      return bundle.ok ? { url, ok: true, bundle } : { url, ok: false, errorMessage: bundle.errorMessage }
    } catch (error) {
      return { url, ok: false, errorMessage: errorText(error) }
    }
  }

  const finished: (BatchHarvestItem | undefined)[] = articles.map(() => undefined)
  const queue = articles.entries()
  let completed = 0
  const work = async () => {
    while (!isCancelled()) {
      const { value: next } = queue.next()
      if (!next) return
      const [place, { url, title }] = next
      const article = { total, currentTitle: title || url, currentUrl: url }
      onProgress({
        ...article,
        phase: 'harvesting',
        completed,
        message: `Đang tải bài ${completed + 1}/${total}...`,
      })
      const item = await harvestOne(url)
      finished[place] = item
      completed += 1
      onProgress({
        ...article,
        phase: 'downloading',
        completed,
        message: `Đã tải ${completed}/${total} bài.`,
        itemResult: resultForWindow(item),
      })
    }
  }
  const workers = clamp(Math.trunc(Number(request.concurrency) || DEFAULT_WORKERS), 1, MAX_WORKERS)
  await Promise.all(Array.from({ length: Math.min(workers, total) }, work))

  const items = finished.filter((item) => item !== undefined)
  const successCount = items.filter(({ ok }) => ok).length
  const cancelled = isCancelled()
  return {
    ok: successCount > 0 || !cancelled,
    cancelled,
    totalRequested: total,
    successCount,
    failedCount: items.length - successCount,
    items,
  }
}
