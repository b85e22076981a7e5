/** After two failed starts in a row, the tasks that follow at once share their message. */
const FAILED_START_HOLDS_MS = 2000

/** Keeps many tasks that wait for one program from starting it again and again when it can't start. */
export class StartAttempts {
  #failed = { count: 0, at: 0, error: undefined as unknown }

  async run<T>(start: () => Promise<T>): Promise<T> {
    const failed = this.#failed
    if (failed.count >= 2) {
      if (Date.now() - failed.at < FAILED_START_HOLDS_MS) throw failed.error
      failed.count = 0
    }
    try {
      const started = await start()
      failed.count = 0
      return started
    } catch (error) {
      this.#failed = { count: failed.count + 1, at: Date.now(), error }
      throw error
    }
  }
}
