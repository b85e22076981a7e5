import {
  type BridgeEvent,
  type BridgeEvents,
  EVENT_CHANNELS,
  type LumetraApi,
  OPERATION_CHANNELS,
  type SceneOverlayPng,
} from '../../shared/index.ts'
import { BridgeClient } from './bridge-client.ts'

declare global {
  interface Window {
    readonly lumetraApi: LumetraApi
  }
}

const savers = new Set<() => unknown>()

/** Registers what must be saved before the window goes; the window waits for its promise. Gives its end. */
export function saveBeforeClose(save: () => unknown): () => void {
  savers.add(save)
  return () => savers.delete(save)
}

function buildApi(bridge: BridgeClient): LumetraApi {
  const requests = Object.entries(OPERATION_CHANNELS).map(([operation, channel]) => [
    operation,
    (...args: unknown[]) => bridge.request(channel, args),
  ])
  const subscriptions = Object.entries(EVENT_CHANNELS).map(([event, channel]) => [
    event,
    (callback: (payload: BridgeEvents[BridgeEvent]) => void) =>
      bridge.listen(channel, callback as (payload: unknown) => void),
  ])
  return {
    ...Object.fromEntries([...requests, ...subscriptions]),
    onRenderOverlaysRequest: (draw) =>
      bridge.listen(EVENT_CHANNELS.onRenderOverlaysRequest, async (payload) => {
        const request = payload as BridgeEvents['onRenderOverlaysRequest']
        if (!request.requestId) return
        let overlayPngs: SceneOverlayPng[] = []
        try {
          overlayPngs = await draw(request)
        } catch (error) {
          // The back end draws simpler pictures itself; it must not wait for nothing.
          reportError(error)
        }
        bridge.send({ kind: 'overlays', reply: { requestId: request.requestId, overlayPngs } })
      }),
  } as LumetraApi
}

/** Gives the page its access to the back end. Runs before everything else. */
export function installPlatform(): void {
  const bridge = new BridgeClient(() => {})
  Object.defineProperty(window, 'lumetraApi', { value: Object.freeze(buildApi(bridge)), enumerable: true })
}
