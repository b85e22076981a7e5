import type { LumetraApi } from '../../shared/index.ts'
import { useLumetraStore } from '../store/index.ts'
import { drawRequestedOverlays } from './batch-overlays.ts'
import { describeRefusedFiles } from './refused-files.ts'

const working = new Set(['analyzing', 'synthesizing', 'rendering'])

/** Writes what the back end reports about running work into the store, and draws what it asks for; gives its end. */
export function startBackEndEvents(api: LumetraApi): () => void {
  const studio = useLumetraStore.getState
  const ends = [
    api.onOcrProgress(({ videoPath, progress }) => {
      const asset = studio().assets.find((one) => one.path === videoPath)
      studio().setOcrProgress(asset?.id ?? null, Number(progress) || 0)
    }),
    api.onTtsProgress((event) => studio().setTtsProgress(event)),
    api.onRenderProgress((event) => {
      // The last word of an export that was stopped may come when the next one runs already.
      if (event.status === 'cancelled' && studio().isRendering) return
      // The page has drawn its part by now: the bar goes on from there.
      const shown = studio().renderProgress
      const isOn = event.status === 'processing' && shown?.itemId === event.itemId
      studio().setRenderProgress(
        isOn ? { ...event, progress: Math.max(event.progress, shown.progress) } : event,
      )
    }),
    api.onBatchJobUpdate((update) => {
      // Reports of a run that was stopped meanwhile must not light its jobs up again.
      if (studio().isBatchRunning || !working.has(update.status)) studio().updateQueueJobProgress(update)
    }),
    api.onRenderOverlaysRequest(drawRequestedOverlays),
    api.onMediaRefused((files) => {
      const message = describeRefusedFiles(files, studio().language)
      studio().setStatusToast({ kind: 'error', message })
    }),
    api.onCredentialStatus((status) => studio().setCredentialStatus(status)),
  ]
  return () => {
    for (const end of ends) end()
  }
}
