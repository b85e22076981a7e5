/** Scans and downloads are stopped together: each run asks whether a stop came after it began. */
export class CrawlRuns {
  #started = 0
  #cancelled = 0

  /** Begins a run; gives the question whether it has been stopped. */
  begin(): () => boolean {
    this.#started += 1
    const run = this.#started
    return () => run <= this.#cancelled
  }

  /** Stops every run that has begun. */
  cancel(): void {
    this.#cancelled = this.#started
  }
}
