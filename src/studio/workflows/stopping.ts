/** The end of a run whose user has stopped it; nobody needs to be told. */
export class Stopped extends Error {}

/** The answer of a request, or the end of the run as soon as it is stopped. A later answer is dropped. */
export function unlessStopped<Answer>(request: Promise<Answer>, signal?: AbortSignal): Promise<Answer> {
  if (!signal) return request
  const stopped = new Promise<never>((_resolve, reject) => {
    const end = () => reject(new Stopped())
    if (signal.aborted) end()
    else signal.addEventListener('abort', end, { once: true })
  })
  return Promise.race([request, stopped])
}
