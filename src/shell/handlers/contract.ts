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

/** The operations that come over the bridge; the blocking save has an address of its own. */
export type HandledOperation = Exclude<BridgeOperation, 'saveWorkspaceSessionSync'>

/** What answers the page's requests, all of them; a family of operations gives its own part of this record. */
export type BridgeHandlers = {
  [K in HandledOperation]: (
    origin: RequestOrigin,
    ...args: Parameters<BridgeOperations[K]>
  ) => Answer<ReturnType<BridgeOperations[K]>>
}

/** The order in which the program's services are stopped; each stop is called without waiting for the last. */
export const STOP_RANK = {
  openFiles: 0,
  updates: 1,
  newsCrawl: 2,
  render: 3,
  vieneu: 4,
  edge: 5,
  omnivoice: 6,
  ocr: 7,
  session: 8,
} as const

/** What the program gives to a family of handlers when it starts. */
export interface StartContext {
  userDataDir: string
  /** The system whose way of bringing new versions is used. */
  updatesAs: NodeJS.Platform
  /** Runs once, this long after the window was opened. */
  lateStart(delayMs: 1800 | 3200, name: string, run: () => unknown): void
  /**
   * Runs when the program ends, in order of `STOP_RANK`. A stop may return a promise; the program waits for it,
   * at most 2.6 s.
   */
  onStop(rank: number, name: string, stop: () => unknown): void
  /** Sends an event to the studio window, whoever asked. */
  pushToWindow<E extends BridgeEvent>(event: E, payload: BridgeEvents[E]): void
  /** Settles when the window's page is gone and everything that it sent has arrived. */
  pageGone(): Promise<void>
  /** Lets the page hand over what is not saved yet; whether everything is safe then. */
  saveWork(): Promise<boolean>
  /** Ends the whole program, as closing its window does. */
  requestQuit(): void
}
