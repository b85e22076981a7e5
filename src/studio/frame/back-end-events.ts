import type { LumetraApi } from '../../shared/index.ts'
import { useLumetraStore } from '../store/index.ts'
import { drawRequestedOverlays } from './batch-overlays.ts'
import { describeRefusedFiles } from './refused-files.ts'

const OUTCOMES = new Set(['done', 'error'])

/** Writes what the back end reports about running work into the store, and draws what it asks for; gives its end. */
export function startBackEndEvents(api: LumetraApi): () => void {
  const studio = useLumetraStore.getState
  const ends = [
    api.onOcrProgress(({ videoPath, progress }) => {
      const asset = studio().assets.find((one) => one.path === videoPath)
      if (progress < 100) studio().setOcrProgress(asset?.id ?? null, Number(progress) || 0)
      else studio().setOcrProgress(null, 0)
    }),
    api.onTtsProgress((event) => studio().setTtsProgress(event)),
    api.onRenderProgress((event) => {
      // Films of a run have bars of their own, and the last word of an export that was stopped comes late.
      const shown = studio().renderProgress
      if (shown?.itemId !== event.itemId) return
      // The page has drawn its part by now: the bar goes on from there.
      const isOn = event.status === 'processing'
      studio().setRenderProgress(
        isOn ? { ...event, progress: Math.max(event.progress, shown.progress) } : event,
      )
    }),
    api.onBatchJobUpdate((update) => {
      // Of a run that was stopped meanwhile only what it brought to an end counts.
      if (studio().isBatchRunning || OUTCOMES.has(update.status)) studio().updateQueueJobProgress(update)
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
