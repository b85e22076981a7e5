import {
  type BatchHarvestRequest,
  type BatchHarvestResult,
  errorText,
  type HarvestUrlRequest,
  type SourceBundle,
} from '../../shared/index.ts'
import { tell, useLumetraStore } from '../store/index.ts'
import { Stopped, unlessStopped } from './stopping.ts'

function cancelHarvest(runId: string): void {
  window.lumetraApi.cancelNewsCrawl(runId).catch((error) => tell('error', errorText(error)))
}

/** Reads addresses; while a video comes in by its link, the studio knows how much is there. */
async function followVideos<Answer>(
  urls: readonly string[],
  read: (runId: string) => Promise<Answer>,
): Promise<Answer> {
  const runId = `harvest_${Date.now()}`
  const { setClipDownload } = useLumetraStore.getState()
  const addresses = urls.map((url) => URL.parse(url)?.href)
  const endEvents = window.lumetraApi.onNewsCrawlProgress(({ phase, currentUrl, completed, total }) => {
    if (phase !== 'video' || !addresses.includes(currentUrl)) return
    const isStopped = useLumetraStore.getState().clipDownload?.isStopped ?? false
    setClipDownload({ runId, loadedMb: completed, totalMb: total, isStopped })
  })
  try {
    return await read(runId)
  } finally {
    endEvents()
    setClipDownload(null)
  }
}

/** Reads an address. Rejects with `Stopped` when she stops the video behind it. */
export const harvestAddress = (
  request: Omit<HarvestUrlRequest, 'runId'>,
  signal?: AbortSignal,
): Promise<SourceBundle> =>
  followVideos([request.url], async (runId) => {
    const cancel = () => cancelHarvest(runId)
    signal?.addEventListener('abort', cancel, { once: true })
    const harvest = window.lumetraApi.harvestSourceFromUrl({ ...request, runId })
    const bundle = await unlessStopped(harvest, signal).finally(() =>
      signal?.removeEventListener('abort', cancel),
    )
    if (useLumetraStore.getState().clipDownload?.isStopped) throw new Stopped()
    return bundle
  })

/** Reads several articles. When she stops a video among them, those under way still come in. */
export const harvestArticles = (request: Omit<BatchHarvestRequest, 'runId'>): Promise<BatchHarvestResult> =>
  followVideos(
    request.articles.map(({ url }) => url),
    (runId) => window.lumetraApi.batchHarvestArticles({ ...request, runId }),
  )

/** Ends the download of the video that comes in by its link. */
export function stopClipDownload(): void {
  const { clipDownload, setClipDownload } = useLumetraStore.getState()
  if (!clipDownload) return
  setClipDownload({ ...clipDownload, isStopped: true })
  cancelHarvest(clipDownload.runId)
  tell('info', 'Đã dừng tải video.', 'Stopped fetching the video.')
}
