/** Runs something as soon as a file's length is known; answers how to call it off. */
export function whenLengthIsKnown(player: HTMLMediaElement, run: () => void): () => void {
  if (player.readyState >= HTMLMediaElement.HAVE_METADATA) {
    run()
    return () => {}
  }
  player.addEventListener('loadedmetadata', run, { once: true })
  return () => player.removeEventListener('loadedmetadata', run)
}

/** Starts a player. Browsers refuse for many reasons, none of which may stop the others or the clock. */
export function startPlayer(player: HTMLMediaElement, onRefused = () => {}): void {
  player.play().catch((error: DOMException) => {
    // Who pauses a player that is about to start gets this error, too.
    if (error.name !== 'AbortError') onRefused()
  })
}
