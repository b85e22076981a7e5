import { randomText } from '../../host/index.ts'
import type { RunBatchQueue } from '../../render/index.ts'
import type { OverlayPngRequest, SceneOverlayPng } from '../../shared/index.ts'
import type { BridgeHandlers, RequestOrigin } from './contract.ts'

const FIRST_PICTURE_MS = 10_000
const FURTHER_PICTURE_MS = 3000
/** How soon a run notices that its page was closed or reloaded. */
const GONE_CHECK_MS = 500

/** How long a page may draw the pictures of so many scenes; a busy computer takes 2 s for each. */
export const overlayWaitMs = ({ gone }: Pick<RequestOrigin, 'gone'>, sceneCount: number): number =>
  gone ? 0 : FIRST_PICTURE_MS + Math.max(0, sceneCount - 1) * FURTHER_PICTURE_MS

/** Has the page draw the overlay pictures of a film; nothing when it doesn't in time. Never rejects. */
export function requestRendererOverlayPngs(
  page: RequestOrigin,
  wanted: Omit<OverlayPngRequest, 'requestId'>,
  signal: AbortSignal,
): Promise<SceneOverlayPng[] | undefined> {
  const waitMs = overlayWaitMs(page, wanted.scenes.length)
  if (waitMs === 0 || signal.aborted) return Promise.resolve(undefined)
  const requestId = `overlays_${Date.now()}_${randomText(6)}`
  return new Promise((resolve) => {
    const settle = (pictures?: SceneOverlayPng[]) => {
      clearTimeout(late)
      stopListening()
      signal.removeEventListener('abort', giveUp)
      resolve(pictures?.length ? pictures : undefined)
    }
    const giveUp = () => settle()
    const late = setTimeout(giveUp, waitMs)
    const stopListening = page.onOverlayReply((reply) => {
      if (reply.requestId === requestId) settle(reply.overlayPngs)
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
