import type { SceneOverlayPng } from './records/index.ts'

/** Where the studio page always lies. Its browser storage hangs on this address, so it never changes. */
export const PAGE_ORIGIN = 'http://studio.localhost'

/** The WebSocket of the bridge. */
export const BRIDGE_PATH = '/bridge'

/** With this every request fails once the back end is gone. */
export const BACK_END_LOST = 'Mất kết nối với phần xử lý của Lumetra. Hãy đóng cửa sổ rồi mở lại.'

/** The blocking save: the session is posted here, the answer is a `SessionSaveResult`. */
export const SESSION_POST_PATH = '/bridge/session'

export interface OverlayPngReply {
  requestId: string
  /** Missing in a sign of life: the page has drawn one more and goes on. */
  overlayPngs?: SceneOverlayPng[]
}

/** What the page sends over the bridge. */
export type PageMessage =
  | { kind: 'request'; id: number; channel: string; args: unknown[]; pictures?: number }
  | { kind: 'overlays'; reply: OverlayPngReply; pictures?: number }
  /** One of the overlay pictures that a later message names by their number; answered like a request. */
  | { kind: 'picture'; id: number; pictures: number; picture: SceneOverlayPng }
  /** The answer to `save`; the window may not close while work could not be saved and the user doesn't know it. */
  | { kind: 'saved'; mayClose: boolean }
  /** The paths of files that were dropped on the page; the files wait there under this number. */
  | { kind: 'dropped'; id: number }

/** What the back end sends over the bridge. */
export type ShellMessage =
  | { kind: 'answer'; id: number; answer: unknown }
  | { kind: 'refusal'; id: number; message: string }
  | { kind: 'event'; channel: string; payload: unknown }
  | { kind: 'save' }
  | { kind: 'paths'; id: number; paths: (string | null)[] }

/** The page's function that gives the files of a drop by their number; the back end asks it for their paths. */
export const DROPPED_FILES = 'lumetraDroppedFiles'
