import { randomText } from '../../host/index.ts'
import type { RunBatchQueue } from '../../render/index.ts'
import type { OverlayPngRequest, SceneOverlayPng } from '../../shared/index.ts'
import type { BridgeHandlers, RequestOrigin } from './contract.ts'

/** A page that draws nothing for so long has stopped working; on a busy computer one picture can take 10 s. */
const SILENCE_MS = 30_000
/** How soon a run notices that its page was closed or reloaded. */
const GONE_CHECK_MS = 500

/** Has the page draw the overlay pictures of a film; nothing from one that is gone or silent. Never rejects. */
export function requestRendererOverlayPngs(
  page: RequestOrigin,
  wanted: Omit<OverlayPngRequest, 'requestId'>,
  signal: AbortSignal,
): Promise<SceneOverlayPng[] | undefined> {
  if (page.gone || signal.aborted) return Promise.resolve(undefined)
  const requestId = `overlays_${Date.now()}_${randomText(6)}`
  return new Promise((resolve) => {
    const settle = (pictures?: SceneOverlayPng[]) => {
      clearTimeout(late)
      stopListening()
      signal.removeEventListener('abort', giveUp)
      resolve(pictures?.length ? pictures : undefined)
    }
    const giveUp = () => settle()
    let late = setTimeout(giveUp, SILENCE_MS)
    const stopListening = page.onOverlayReply((reply) => {
      if (reply.requestId !== requestId) return
      if (reply.overlayPngs) return settle(reply.overlayPngs)
      clearTimeout(late)
      late = setTimeout(giveUp, SILENCE_MS)
    })
    signal.addEventListener('abort', giveUp, { once: true })
    page.push('onRenderOverlaysRequest', { requestId, ...wanted })
  })
}

/** Makes the films of a list for the page that asks, as long as it is there. */
export function batchHandlers(runBatchQueue: RunBatchQueue) {
  return {
    async runBatchQueue(origin, request) {
      const gone = new AbortController()
      const watch = setInterval(() => origin.gone && gone.abort(), GONE_CHECK_MS)
      try {
        return await runBatchQueue(request, {
          onJobUpdate: (update) => origin.push('onBatchJobUpdate', update),
          onRenderProgress: (event) => origin.push('onRenderProgress', event),
          requestOverlays: (wanted, signal) => requestRendererOverlayPngs(origin, wanted, signal),
          signal: gone.signal,
        })
      } finally {
        clearInterval(watch)
      }
    },
  } satisfies Partial<BridgeHandlers>
}
