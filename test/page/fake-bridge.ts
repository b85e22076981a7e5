import {
  type BridgeEvent,
  type BridgeEvents,
  type BridgeOperation,
  type BridgeOperations,
  EVENT_CHANNELS,
  type LumetraApi,
  OPERATION_CHANNELS,
  type SceneOverlayPng,
} from '../../src/shared/index.ts'

type Answer<K extends BridgeOperation> = ReturnType<BridgeOperations[K]>
type Responder<K extends BridgeOperation> = (
  ...args: Parameters<BridgeOperations[K]>
) => Answer<K> | Promise<Answer<K>>

export type FakeAnswers = { [K in BridgeOperation]?: Responder<K> }

/** One request that waits until the test answers it. */
export interface HeldRequest<K extends BridgeOperation> {
  args: Parameters<BridgeOperations[K]>
  answer(value: Answer<K>): void
  fail(message: string): void
}

/** A back end made of prepared answers. An operation without one fails, as in a studio that lacks it. */
export class FakeBridge {
  readonly api: LumetraApi
  /** Every request in order, with its arguments. */
  readonly calls: { operation: BridgeOperation; args: unknown[] }[] = []
  readonly #answers: FakeAnswers
  readonly #listeners = new Map<string, Set<(payload: never, onPicture?: () => void) => unknown>>()

  constructor(answers: FakeAnswers = {}) {
    this.#answers = { ...answers }
    const requests = Object.keys(OPERATION_CHANNELS).map((name) => [
      name,
      async (...args: unknown[]) => this.#request(name as BridgeOperation, args),
    ])
    const subscriptions = Object.keys(EVENT_CHANNELS).map((name) => [
      name,
      (callback: (payload: never) => unknown) => {
        const listeners = this.#listeners.get(name) ?? new Set()
        this.#listeners.set(name, listeners.add(callback))
        return () => void listeners.delete(callback)
      },
    ])
    this.api = {
      ...Object.fromEntries([...requests, ...subscriptions]),
      saveWorkspaceSessionSync: (session: never) => this.#request('saveWorkspaceSessionSync', [session]),
      // A path that a test gave its file as a name is as good as a looked-up one.
      extractDroppedFilePaths: (files: { name: string }[]) => files.map((file) => file.name).filter(Boolean),
    } as LumetraApi
  }

  #request(operation: BridgeOperation, args: unknown[]): unknown {
    this.calls.push({ operation, args })
    const answer = this.#answers[operation] as ((...args: unknown[]) => unknown) | undefined
    if (!answer) throw new Error('Phiên bản này chưa có chức năng này.')
    return answer(...args)
  }

  /** Prepares or replaces the answer of an operation. */
  answer<K extends BridgeOperation>(operation: K, responder: Responder<K>): void {
    Object.assign(this.#answers, { [operation]: responder })
  }

  /** Holds every further request of an operation back; gives the next one as soon as it is made. */
  hold<K extends BridgeOperation>(operation: K): () => Promise<HeldRequest<K>> {
    const made: HeldRequest<K>[] = []
    const wanted: ((request: HeldRequest<K>) => void)[] = []
    this.answer(operation, ((...args: Parameters<BridgeOperations[K]>) => {
      const { promise, resolve, reject } = Promise.withResolvers<Answer<K>>()
      const request = { args, answer: resolve, fail: (message: string) => reject(new Error(message)) }
      const next = wanted.shift()
      if (next) next(request)
      else made.push(request)
      return promise
    }) as Responder<K>)
    return () => {
      const request = made.shift()
      return request ? Promise.resolve(request) : new Promise((resolve) => wanted.push(resolve))
    }
  }

  /** The arguments of every request of one operation. */
  argumentsOf<K extends BridgeOperation>(operation: K): Parameters<BridgeOperations[K]>[] {
    return this.calls.filter((call) => call.operation === operation).map((call) => call.args) as never
  }

  /** Pushes an event to the page. */
  send<K extends Exclude<BridgeEvent, 'onRenderOverlaysRequest'>>(event: K, payload: BridgeEvents[K]): void {
    for (const listener of [...(this.#listeners.get(event) ?? [])]) listener(payload as never)
  }

  /** Asks the page for overlay pictures, as a batch run does. */
  async requestOverlays(request: BridgeEvents['onRenderOverlaysRequest']): Promise<SceneOverlayPng[]> {
    const [draw] = this.#listeners.get('onRenderOverlaysRequest') ?? []
    if (!draw) throw new Error('The page draws no overlay pictures')
    return (await draw(request as never, () => {})) as SceneOverlayPng[]
  }

  /** How many listeners an event has. */
  listenerCount(event: BridgeEvent): number {
    return this.#listeners.get(event)?.size ?? 0
  }
}
