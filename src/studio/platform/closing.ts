const savers = new Set<() => unknown>()

/**
 * Registers what must be saved before the window goes. The window waits for its promise, and stays when that gives
 * false. Gives its end.
 */
export function saveBeforeClose(save: () => unknown): () => void {
  savers.add(save)
  return () => savers.delete(save)
}

/** Runs everything that was registered; whether the window may close. */
export async function saveEverything(): Promise<boolean> {
  const answers = await Promise.all(
    [...savers].map(async (save) => {
      try {
        return await save()
      } catch (error) {
        // A failure must not keep the rest from being saved.
        reportError(error)
        return undefined
      }
    }),
  )
  return !answers.includes(false)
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
