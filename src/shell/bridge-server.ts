import type { IncomingMessage } from 'node:http'
import type { Duplex } from 'node:stream'
import { type WebSocket, WebSocketServer } from 'ws'
import {
  BRIDGE_PATH,
  type BridgeEvent,
  type BridgeEvents,
  EVENT_CHANNELS,
  type OverlayPngReply,
  type PageMessage,
  type SceneOverlayPng,
  type ShellMessage,
} from '../shared/index.ts'
import type { RequestOrigin } from './handlers/contract.ts'
import type { PageAccess } from './page-access.ts'

/** A hundred overlay pictures in one export exceed the usual 100 MiB. */
const MAX_MESSAGE_BYTES = 1024 * 1024 * 1024

/** One page's end of the bridge. */
class PageConnection implements RequestOrigin {
  readonly #socket: WebSocket
  readonly #overlayListeners = new Set<(reply: OverlayPngReply) => void>()
  /** Pictures whose message is still to come, by their number. */
  readonly #pictures = new Map<number, SceneOverlayPng[]>()
  /** Called when the page has saved, or when it is gone, with whether its window may close. */
  onSaved: ((mayClose: boolean) => void)[] = []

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
    this.#overlayListeners.add(listener)
    return () => this.#overlayListeners.delete(listener)
  }

  keepPicture(number: number, picture: SceneOverlayPng): void {
    this.#pictures.set(number, [...(this.#pictures.get(number) ?? []), picture])
  }

  /** The pictures of a message, as the field in which they belong; nothing for a message without any. */
  takePictures(number: number | undefined): { overlayPngs?: SceneOverlayPng[] } {
    if (number === undefined) return {}
    const overlayPngs = this.#pictures.get(number)
    this.#pictures.delete(number)
    return { overlayPngs }
  }

  takeOverlays(reply: OverlayPngReply): void {
    for (const listener of [...this.#overlayListeners]) listener(reply)
  }

  saved(mayClose: boolean): void {
    for (const resolve of this.onSaved.splice(0)) resolve(mayClose)
  }
}

export interface BridgeParts {
  access: PageAccess
  /** Answers a request, or throws the sentence with which it is refused. */
  answer: (channel: string, origin: RequestOrigin, args: unknown[]) => unknown
  /** Looks up the paths of files that were dropped on the page. */
  droppedPaths: (id: number) => Promise<(string | null)[]>
}

/** The back end's side of the bridge: requests in, answers and events out. */
export class BridgeServer {
  readonly #sockets = new WebSocketServer({ noServer: true, maxPayload: MAX_MESSAGE_BYTES })
  readonly #parts: BridgeParts
  #page: PageConnection | undefined

  constructor(parts: BridgeParts) {
    this.#parts = parts
  }

  /** Sends an event to the page of the studio window, when there is one. */
  push<E extends BridgeEvent>(event: E, payload: BridgeEvents[E]): void {
    this.#page?.push(event, payload)
  }

  /** Takes over a WebSocket request of the page server. */
  accept(request: IncomingMessage, socket: Duplex, head: Buffer): void {
    if (request.url !== BRIDGE_PATH || !this.#parts.access.allowsFromPage(request.headers)) {
      socket.end('HTTP/1.1 403 Forbidden\r\nConnection: close\r\n\r\n')
      return
    }
    this.#sockets.handleUpgrade(request, socket, head, (webSocket) => this.#connect(webSocket))
  }

  /** Lets the page hand over everything that is not saved yet; whether its window may close then. */
  askToSave(): Promise<boolean> {
    const page = this.#page
    if (!page || page.gone) return Promise.resolve(true)
    return new Promise((resolve) => {
      page.onSaved.push(resolve)
      page.send({ kind: 'save' })
    })
  }

  /** Settles when no page is connected any more; everything that it sent has arrived by then. */
  async pageGone(): Promise<void> {
    await Promise.all(
      [...this.#sockets.clients].map((socket) => new Promise((resolve) => socket.once('close', resolve))),
    )
  }

  #connect(socket: WebSocket): void {
    const page = new PageConnection(socket)
    this.#page = page
    socket.on('message', (data) => this.#receive(page, JSON.parse(String(data)) as PageMessage))
    socket.on('error', (error) => console.error('[lumetra] bridge:', error.message))
    socket.on('close', () => {
      page.saved(true)
      if (this.#page === page) this.#page = undefined
    })
  }

  #receive(page: PageConnection, message: PageMessage): void {
    if (message.kind === 'request') void this.#answer(page, message)
    else if (message.kind === 'overlays')
      page.takeOverlays({ ...message.reply, ...page.takePictures(message.pictures) })
    else if (message.kind === 'picture') {
      page.keepPicture(message.pictures, message.picture)
      page.send({ kind: 'answer', id: message.id, answer: true })
    } else if (message.kind === 'saved') page.saved(message.mayClose)
    else if (message.kind === 'dropped') void this.#lookUp(page, message.id)
  }

  async #answer(
    page: PageConnection,
    { id, channel, args, pictures }: PageMessage & { kind: 'request' },
  ): Promise<void> {
    if (pictures !== undefined) Object.assign(args[0] as object, page.takePictures(pictures))
    try {
      page.send({ kind: 'answer', id, answer: await this.#parts.answer(channel, page, args) })
    } catch (error) {
      page.send({ kind: 'refusal', id, message: error instanceof Error ? error.message : String(error) })
    }
  }

  async #lookUp(page: PageConnection, id: number): Promise<void> {
    const paths = await this.#parts.droppedPaths(id).catch((error: unknown) => {
      console.error('[lumetra] dropped files:', error)
      return []
    })
    page.send({ kind: 'paths', id, paths })
  }

  stop(): void {
    for (const socket of this.#sockets.clients) socket.terminate()
    this.#sockets.close()
  }
}
