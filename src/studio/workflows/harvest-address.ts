import { errorText, type HarvestUrlRequest, type SourceBundle } from '../../shared/index.ts'
import { tell, useLumetraStore } from '../store/index.ts'
import { Stopped, unlessStopped } from './stopping.ts'

function cancelHarvest(runId: string): void {
  window.lumetraApi.cancelNewsCrawl(runId).catch((error) => tell('error', errorText(error)))
}

/**
 * Reads an address. While a video comes in by its link, the studio knows how much is there. Rejects with `Stopped` when
 * she stops it.
 */
export async function harvestAddress(
  request: Omit<HarvestUrlRequest, 'runId'>,
  signal?: AbortSignal,
): Promise<SourceBundle> {
  const runId = `harvest_${Date.now()}`
  const { setClipDownload } = useLumetraStore.getState()
  const address = URL.parse(request.url)?.href
  const endEvents = window.lumetraApi.onNewsCrawlProgress(({ phase, currentUrl, completed, total }) => {
    if (phase !== 'video' || currentUrl !== address) return
    const isStopped = useLumetraStore.getState().clipDownload?.isStopped ?? false
    setClipDownload({ runId, loadedMb: completed, totalMb: total, isStopped })
  })
  const cancel = () => cancelHarvest(runId)
  signal?.addEventListener('abort', cancel, { once: true })
  try {
    const bundle = await unlessStopped(window.lumetraApi.harvestSourceFromUrl({ ...request, runId }), signal)
    if (useLumetraStore.getState().clipDownload?.isStopped) throw new Stopped()
    return bundle
  } finally {
    endEvents()
    signal?.removeEventListener('abort', cancel)
    setClipDownload(null)
  }
}

/** Ends the download of the video that comes in by its link. */
export function stopClipDownload(): void {
  const { clipDownload, setClipDownload } = useLumetraStore.getState()
  if (!clipDownload) return
  setClipDownload({ ...clipDownload, isStopped: true })
  cancelHarvest(clipDownload.runId)
  tell('info', 'Đã dừng tải video.', 'Stopped fetching the video.')
}
