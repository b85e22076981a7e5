const LOOK_EVERY_MS = 500

/**
 * Calls back for every wish from outside to quit: Ctrl+C, the end of the session or of the terminal. npm passes a
 * signal on to the shell in between only, so the end of that shell counts too.
 */
export function onQuitRequest(quit: () => void): void {
  for (const signal of ['SIGINT', 'SIGTERM', 'SIGHUP'] as const) process.on(signal, quit)
  if (!process.env.npm_lifecycle_event) return
  const starter = process.ppid
  const watch = setInterval(() => {
    if (process.ppid === starter) return
    clearInterval(watch)
    quit()
  }, LOOK_EVERY_MS)
  watch.unref()
}
