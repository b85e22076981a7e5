/** Scans and downloads that can be stopped, one or all: each run asks whether a stop has reached it. */
export class CrawlRuns {
  #started = 0
  #cancelled = 0
  readonly #stopped = new Set<string>()

  /** Begins a run, under the name that its page gave it; gives the question whether it has been stopped. */
  begin(runId?: string): () => boolean {
    this.#started += 1
    const run = this.#started
    return () => run <= this.#cancelled || (runId !== undefined && this.#stopped.has(runId))
  }

  /** Stops the run with this name; without a name, every run that has begun. */
  cancel(runId?: string): void {
    if (runId) this.#stopped.add(runId)
    else this.#cancelled = this.#started
  }
}
