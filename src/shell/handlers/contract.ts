import type {
  BridgeEvent,
  BridgeEvents,
  BridgeOperation,
  BridgeOperations,
  OverlayPngReply,
} from '../../shared/index.ts'

/** The page that made a request. */
export interface RequestOrigin {
  /** True once that page was closed, reloaded or lost. */
  readonly gone: boolean
  /** Sends an event to that page; does nothing when the page is gone. */
  push<E extends BridgeEvent>(event: E, payload: BridgeEvents[E]): void
  /** Calls the listener for every answer of that page to an `onRenderOverlaysRequest` event; gives its end. */
  onOverlayReply(listener: (reply: OverlayPngReply) => void): () => void
}

type Answer<T> = T | Promise<T>

/** What answers the page's requests; a family of operations gives its own part of this record. */
export type BridgeHandlers = {
  [K in BridgeOperation]?: (
    origin: RequestOrigin,
    ...args: Parameters<BridgeOperations[K]>
  ) => Answer<ReturnType<BridgeOperations[K]>>
}

/** What the program gives to a family of handlers when it starts. */
export interface StartContext {
  userDataDir: string
  /** Runs once, this long after the window was opened. */
  lateStart(delayMs: 1800 | 3200, name: string, run: () => unknown): void
  /** Runs when the program ends, in order of rank; lower ranks go first. */
  onStop(rank: number, name: string, stop: () => unknown): void
}
