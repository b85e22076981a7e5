/*
 * What can go wrong on the way to the online voices. The texts are technical; the limiter reads in them whether
 * the service is overloaded.
 */

/**
 * - missing: nothing on this computer leads to the service
 * - offline: no connection could be made
 * - refused: the service let nobody in
 * - dropped: the connection broke before the end
 * - timeout: it said nothing for too long
 * - silent: it answered without speech, which another voice may do better
 */
export type EdgeFailureKind = 'missing' | 'offline' | 'refused' | 'dropped' | 'timeout' | 'silent'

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

/** Whether every further request would now fail in the same way. */
export function isRoadClosed(error: unknown): error is EdgeFailure {
  return error instanceof EdgeFailure && ['offline', 'refused', 'timeout'].includes(error.kind)
}
