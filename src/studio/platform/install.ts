import {
  type BridgeEvent,
  type BridgeEvents,
  EVENT_CHANNELS,
  type LumetraApi,
  OPERATION_CHANNELS,
  type SceneOverlayPng,
  SESSION_POST_PATH,
  type SessionSaveResult,
  type StudioExportResult,
  type WorkspaceSession,
} from '../../shared/index.ts'
import { BridgeClient } from './bridge-client.ts'
import { holdBackBrowser } from './browser-habits.ts'
import { holdWindowOpen, saveEverything } from './closing.ts'
import { extractDroppedFilePaths, takeDroppedPaths, watchDrops } from './dropped-files.ts'
import { SessionText } from './session-text.ts'

declare global {
  interface Window {
    readonly lumetraApi: LumetraApi
  }
}

type Callback = (payload: unknown) => void
type OverlayRequest = BridgeEvents['onRenderOverlaysRequest']

/** Blocks until the session is on disk. A page that is just leaving may not block; its session is then sent. */
function saveSessionNow(bridge: BridgeClient, session: WorkspaceSession): SessionSaveResult {
  if (!session || typeof session !== 'object') return { ok: false }
  try {
    const request = new XMLHttpRequest()
    request.open('POST', SESSION_POST_PATH, false)
    request.send(JSON.stringify(session))
    return request.status === 200 ? (JSON.parse(request.responseText) as SessionSaveResult) : { ok: false }
  } catch {
    if (bridge.closed) return { ok: false }
    // Nobody is left to hear the answer.
    void bridge.request(OPERATION_CHANNELS.saveWorkspaceSession, [session]).catch(() => {})
    return { ok: true }
  }
}

async function answerOverlayRequest(
  bridge: BridgeClient,
  request: OverlayRequest,
  draw: (request: OverlayRequest, onPicture: () => void) => Promise<SceneOverlayPng[]>,
): Promise<void> {
  const { requestId } = request
  if (!requestId) return
  /** Says that the page is still at work. */
  const answer = () => bridge.send({ kind: 'overlays', reply: { requestId } })
  let pictures: number | undefined
  try {
    pictures = await bridge.sendPictures(await draw(request, answer), answer)
  } catch (error) {
    // The back end then draws simpler pictures itself, and must not wait for ours.
    reportError(error)
  }
  bridge.send({ kind: 'overlays', reply: { requestId, overlayPngs: [] }, pictures })
}

function buildApi(bridge: BridgeClient): LumetraApi {
  const requests = Object.entries(OPERATION_CHANNELS).map(([operation, channel]) => [
    operation,
    (...args: unknown[]) => bridge.request(channel, args),
  ])
  const subscriptions = (Object.keys(EVENT_CHANNELS) as BridgeEvent[]).map((event) => [
    event,
    (callback: Callback) => bridge.listen(EVENT_CHANNELS[event], callback),
  ])
  let sending: Promise<unknown> = Promise.resolve()
  const text = new SessionText()
  return {
    ...Object.fromEntries([...requests, ...subscriptions]),
    exportStudioProject: ({ overlayPngs, ...request }) => {
      const pictures = bridge.sendPictures(overlayPngs)
      sending = pictures.catch(() => {})
      return pictures.then((number) =>
        bridge.request(OPERATION_CHANNELS.exportStudioProject, [request], number),
      ) as Promise<StudioExportResult>
    },
    // What is still on its way can't be stopped yet.
    cancelActiveRender: async (jobId) => {
      await sending
      await bridge.request(OPERATION_CHANNELS.cancelActiveRender, [jobId])
    },
    saveWorkspaceSession: (session) =>
      bridge.requestWritten(
        OPERATION_CHANNELS.saveWorkspaceSession,
        text.write(session),
      ) as Promise<SessionSaveResult>,
    saveWorkspaceSessionSync: (session) => saveSessionNow(bridge, session),
    onRenderOverlaysRequest: (draw) =>
      bridge.listen(EVENT_CHANNELS.onRenderOverlaysRequest, (request) => {
        void answerOverlayRequest(bridge, request as OverlayRequest, draw)
      }),
    extractDroppedFilePaths,
  } satisfies Partial<LumetraApi> as LumetraApi
}

/** Gives the page its access to the back end. Runs before everything else. */
export function installPlatform(): void {
  const bridge = new BridgeClient(async (message) => {
    if (message.kind === 'paths') takeDroppedPaths(message.id, message.paths)
    if (message.kind !== 'save') return
    bridge.send({ kind: 'saved', mayClose: await saveEverything() })
  })
  const api = Object.freeze(buildApi(bridge))
  Object.defineProperty(window, 'lumetraApi', { value: api, enumerable: true })
  holdWindowOpen(() => !bridge.closed)
  holdBackBrowser((address) => void api.openExternalUrl(address).catch(reportError))
  watchDrops((id) => bridge.send({ kind: 'dropped', id }))
}
