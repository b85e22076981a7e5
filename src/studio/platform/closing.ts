const savers = new Set<() => unknown>()

/** Registers what must be saved before the window goes; the window waits for its promise. Gives its end. */
export function saveBeforeClose(save: () => unknown): () => void {
  savers.add(save)
  return () => savers.delete(save)
}

/** Runs everything that was registered; a failure must not keep the rest from being saved. */
export async function saveEverything(): Promise<void> {
  await Promise.all(
    [...savers].map(async (save) => {
      try {
        await save()
      } catch (error) {
        reportError(error)
      }
    }),
  )
}

/**
 * Makes the browser ask before the page goes. The question reaches the back end, which saves first; when there is
 * no back end any more, nobody would answer, and the window may go.
 */
export function holdWindowOpen(hasBackEnd: () => boolean): void {
  window.addEventListener('beforeunload', (event) => {
    if (hasBackEnd()) event.preventDefault()
  })
}
