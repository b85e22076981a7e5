/** Whether something that was thrown only says that nobody reads the program's output any more. */
export function isBrokenPipeError(value: unknown): boolean {
  const code = (value as { code?: unknown } | null | undefined)?.code
  if (code === 'EPIPE' || code === 'ERR_STREAM_DESTROYED') return true
  const text = value instanceof Error ? value.message : String(value ?? '')
  return /\bEPIPE\b|\bERR_STREAM_DESTROYED\b/i.test(text)
}

/** Makes writing to a terminal that was closed harmless: a listener is all it takes. */
export function installBrokenPipeShield(): void {
  process.stdout.on('error', () => {})
  process.stderr.on('error', () => {})
}

/** Keeps errors that nobody caught from ending the program; they are written to its log. */
export function logStrayErrors(): void {
  const note = (what: string) => (error: unknown) => {
    if (!isBrokenPipeError(error)) console.error(`[lumetra] ${what}:`, error)
  }
  process.on('uncaughtException', note('uncaught error'))
  process.on('unhandledRejection', note('unhandled rejection'))
}
