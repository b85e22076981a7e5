/*
 * What can go wrong on the way to the online voices. The texts are technical; the limiter reads in them whether
 * the service is overloaded.
 */

const KINDS = [
  /** Nothing on this computer leads to the service. */
  'missing',
  /** No connection could be made. */
  'offline',
  /** The service let nobody in. */
  'refused',
  /** The connection broke before the end. */
  'dropped',
  /** It said nothing for too long. */
  'timeout',
  /** It answered without speech, which another voice may do better. */
  'silent',
] as const

export type EdgeFailureKind = (typeof KINDS)[number]

/** Whether a word from outside names a kind of failure. */
export const isEdgeFailureKind = (word: unknown): word is EdgeFailureKind =>
  (KINDS as readonly unknown[]).includes(word)

export class EdgeFailure extends Error {
  override name = 'EdgeFailure'
  readonly kind: EdgeFailureKind
  /** The service has let a connection fall, as it does under load. */
  readonly isPodDrop: boolean

  constructor(kind: EdgeFailureKind, message: string, isPodDrop = false) {
    super(message)
    this.kind = kind
    this.isPodDrop = isPodDrop
  }
}

/** Whether other requests would now fail in the same way. */
export function isRoadClosed(error: unknown): error is EdgeFailure {
  return error instanceof EdgeFailure && ['offline', 'refused', 'timeout'].includes(error.kind)
}
