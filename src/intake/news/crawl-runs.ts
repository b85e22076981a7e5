/** Scans and downloads that can be stopped, one or all. */
export class CrawlRuns {
  readonly #running = new Map<AbortController, string | undefined>()
  readonly #stopped = new Set<string>()

  /** Does the work of a run, under the name that its page gave it; the signal tells of a stop. */
  async run<Answer>(
    runId: string | undefined,
    work: (signal: AbortSignal) => Promise<Answer>,
  ): Promise<Answer> {
    const ending = new AbortController()
    // The stop may come first.
    if (runId !== undefined && this.#stopped.has(runId)) ending.abort()
    this.#running.set(ending, runId)
    try {
      return await work(ending.signal)
    } finally {
      this.#running.delete(ending)
    }
  }

  /** Stops the run with this name; without a name, every run that has begun. */
  cancel(runId?: string): void {
    if (runId) this.#stopped.add(runId)
    for (const [ending, name] of this.#running) if (!runId || name === runId) ending.abort()
  }
}
