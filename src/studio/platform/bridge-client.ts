import {
  BACK_END_LOST,
  BRIDGE_PATH,
  type PageMessage,
  type SceneOverlayPng,
  type ShellMessage,
} from '../../shared/index.ts'
import { type Bytes, withArgument } from './session-text.ts'

type Listener = (payload: unknown) => void

interface Waiting {
  resolve(answer: unknown): void
  reject(error: Error): void
}

/** The page's side of the bridge: one WebSocket for requests, answers and events. */
export class BridgeClient {
  readonly #socket: WebSocket
  readonly #waiting = new Map<number, Waiting>()
  readonly #listeners = new Map<string, Set<Listener>>()
  /** Messages that were sent before the connection stood. */
  #early: (string | Blob | Bytes)[] = []
  #nextId = 1

  constructor(onMessage: (message: ShellMessage) => void) {
    this.#socket = new WebSocket(BRIDGE_PATH)
    this.#socket.onopen = () => {
      for (const data of this.#early) this.#socket.send(data)
      this.#early = []
    }
    this.#socket.onmessage = ({ data }) => {
      const message = JSON.parse(data as string) as ShellMessage
      if (message.kind === 'answer') this.#take(message.id)?.resolve(message.answer)
      else if (message.kind === 'refusal') this.#take(message.id)?.reject(new Error(message.message))
      else if (message.kind === 'event') this.#tell(message.channel, message.payload)
      else onMessage(message)
    }
    this.#socket.onclose = () => {
      for (const { reject } of this.#waiting.values()) reject(new Error(BACK_END_LOST))
      this.#waiting.clear()
    }
  }

  get closed(): boolean {
    return this.#socket.readyState > WebSocket.OPEN
  }

  /** Sends a message, the text of whose only argument may be there already. */
  send(message: PageMessage, argument?: readonly Bytes[]): void {
    const text = JSON.stringify(message)
    const data = argument ? withArgument(text, argument) : text
    if (this.#socket.readyState === WebSocket.CONNECTING) this.#early.push(data)
    else this.#socket.send(data)
  }

  /** Asks the back end; `pictures` is the number of those that belong to the first argument. */
  request(channel: string, args: unknown[], pictures?: number): Promise<unknown> {
    return this.#ask((id) => ({ kind: 'request', id, channel, args, pictures }))
  }

  /** Asks with one argument that is written already. */
  requestWritten(channel: string, argument: readonly Bytes[]): Promise<unknown> {
    return this.#ask((id) => ({ kind: 'request', id, channel, args: [] }), argument)
  }

  /**
   * Hands pictures over and answers the number by which a message names them. They go one by one: all together would
   * hold up the page, and her work would be saved only behind them.
   */
  async sendPictures(
    list: readonly SceneOverlayPng[] = [],
    onPicture: () => void = () => {},
  ): Promise<number | undefined> {
    const pictures = this.#nextId++
    for (const picture of list) {
      await this.#ask((id) => ({ kind: 'picture', id, pictures, picture }))
      onPicture()
    }
    return list.length > 0 ? pictures : undefined
  }

  #ask(message: (id: number) => PageMessage, argument?: readonly Bytes[]): Promise<unknown> {
    if (this.closed) return Promise.reject(new Error(BACK_END_LOST))
    const id = this.#nextId++
    return new Promise((resolve, reject) => {
      this.#waiting.set(id, { resolve, reject })
      this.send(message(id), argument)
    })
  }

  /** Calls the listener for every message of an event channel that carries something; gives its end. */
  listen(channel: string, listener: Listener): () => void {
    // A wrapper of its own, so that a callback that is registered twice also ends twice.
    const own: Listener = (payload) => listener(payload)
    const listeners = this.#listeners.get(channel) ?? new Set()
    this.#listeners.set(channel, listeners.add(own))
    return () => void listeners.delete(own)
  }

  #take(id: number): Waiting | undefined {
    const waiting = this.#waiting.get(id)
    this.#waiting.delete(id)
    return waiting
  }

  #tell(channel: string, payload: unknown): void {
    if (payload === undefined || payload === null || payload === '') return
    for (const listener of [...(this.#listeners.get(channel) ?? [])]) {
      try {
        listener(payload)
      } catch (error) {
        // One failing listener must not keep the message from the others.
        reportError(error)
      }
    }
  }
}
