import type { IncomingMessage } from 'node:http'
import type { Duplex } from 'node:stream'
import { type WebSocket, WebSocketServer } from 'ws'
import {
  BRIDGE_PATH,
  type BridgeEvent,
  type BridgeEvents,
  type BridgeOperation,
  EVENT_CHANNELS,
  OPERATION_CHANNELS,
  type OverlayPngReply,
  type PageMessage,
  type ShellMessage,
} from '../shared/index.ts'
import type { BridgeHandlers, RequestOrigin } from './handlers/contract.ts'
import type { PageAccess } from './page-access.ts'

/** A hundred overlay pictures in one export exceed the usual 100 MiB. */
const MAX_MESSAGE_BYTES = 1024 * 1024 * 1024

const OPERATIONS = new Map(
  Object.entries(OPERATION_CHANNELS).map(([operation, channel]) => [channel, operation as BridgeOperation]),
)

/** One page's end of the bridge. */
class PageConnection implements RequestOrigin {
  readonly #socket: WebSocket
  readonly overlayListeners = new Set<(reply: OverlayPngReply) => void>()

  constructor(socket: WebSocket) {
    this.#socket = socket
  }

  get gone(): boolean {
    return this.#socket.readyState !== this.#socket.OPEN
  }

  send(message: ShellMessage): void {
    if (!this.gone) this.#socket.send(JSON.stringify(message))
  }

  push<E extends BridgeEvent>(event: E, payload: BridgeEvents[E]): void {
    this.send({ kind: 'event', channel: EVENT_CHANNELS[event], payload })
  }

  onOverlayReply(listener: (reply: OverlayPngReply) => void): () => void {
    this.overlayListeners.add(listener)
    return () => this.overlayListeners.delete(listener)
  }
}

/** The back end's side of the bridge: requests in, answers and events out. */
export class BridgeServer {
  readonly #sockets = new WebSocketServer({ noServer: true, maxPayload: MAX_MESSAGE_BYTES })
  readonly #access: PageAccess
  readonly #handlers: BridgeHandlers
  #page: PageConnection | undefined

  constructor(access: PageAccess, handlers: BridgeHandlers) {
    this.#access = access
    this.#handlers = handlers
  }

  /** Sends an event to the page of the studio window, when there is one. */
  push<E extends BridgeEvent>(event: E, payload: BridgeEvents[E]): void {
    this.#page?.push(event, payload)
  }

  /** Takes over a WebSocket request of the page server. */
  accept(request: IncomingMessage, socket: Duplex, head: Buffer): void {
    if (request.url !== BRIDGE_PATH || !this.#access.allowsFromPage(request.headers)) {
      socket.end('HTTP/1.1 403 Forbidden\r\nConnection: close\r\n\r\n')
      return
    }
    this.#sockets.handleUpgrade(request, socket, head, (webSocket) => this.#connect(webSocket))
  }

  #connect(socket: WebSocket): void {
    const page = new PageConnection(socket)
    this.#page = page
    socket.on('message', (data) => this.#receive(page, JSON.parse(String(data)) as PageMessage))
    socket.on('error', (error) => console.error('[lumetra] bridge:', error.message))
    socket.on('close', () => {
      if (this.#page === page) this.#page = undefined
    })
  }

  #receive(page: PageConnection, message: PageMessage): void {
    if (message.kind === 'request') void this.#answer(page, message)
    else if (message.kind === 'overlays')
      for (const listener of page.overlayListeners) listener(message.reply)
  }

  async #answer(page: PageConnection, request: PageMessage & { kind: 'request' }): Promise<void> {
    const { id, channel, args } = request
    try {
      const operation = OPERATIONS.get(channel)
      const handler = operation && (this.#handlers[operation] as ((...all: unknown[]) => unknown) | undefined)
      if (!handler) throw new Error('Phiên bản này chưa có chức năng này.')
      page.send({ kind: 'answer', id, answer: await handler(page, ...args) })
    } catch (error) {
      page.send({ kind: 'refusal', id, message: error instanceof Error ? error.message : String(error) })
    }
  }

  stop(): void {
    for (const socket of this.#sockets.clients) socket.terminate()
    this.#sockets.close()
  }
}
