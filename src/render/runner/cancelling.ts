import { CANCELLED } from './ffmpeg-run.ts'

/** Settles with the work, but rejects at once when the export is stopped; the work then ends unheeded. */
export function untilStopped<T>(work: Promise<T>, signal: AbortSignal): Promise<T> {
  return new Promise((resolve, reject) => {
    const stop = () => reject(new Error(CANCELLED))
    if (signal.aborted) stop()
    signal.addEventListener('abort', stop, { once: true })
    work.then(resolve, reject).finally(() => signal.removeEventListener('abort', stop))
  })
}

/**
 * Runs tasks that are worth nothing without each other: the first failure stops the others by the signal that they
 * get. Settles when all have ended, so that nobody uses their files any more.
 */
export async function runTogether<T>(
  signal: AbortSignal,
  start: (signal: AbortSignal) => Promise<T>[],
): Promise<T[]> {
  const failure = new AbortController()
  const tasks = start(AbortSignal.any([signal, failure.signal]))
  for (const task of tasks) task.catch((error) => failure.abort(error))
  await Promise.allSettled(tasks)
  if (failure.signal.aborted) throw failure.signal.reason
  return Promise.all(tasks)
}
