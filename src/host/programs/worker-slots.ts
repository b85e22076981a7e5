interface Waiting {
  alone: boolean
  enter: () => void
}

/** Lets as many commands into the worker as it has slots, in their order; a suspect goes in alone. */
export class WorkerSlots {
  #width: number
  #busy = 0
  #closed = false
  readonly #queue: Waiting[] = []

  constructor(width: number) {
    this.#width = width
  }

  set width(width: number) {
    this.#width = width
    this.#admit()
  }

  async run<T>(alone: boolean, task: () => Promise<T>): Promise<T> {
    await new Promise<void>((enter) => {
      this.#queue.push({ alone, enter })
      this.#admit()
    })
    try {
      return await task()
    } finally {
      this.#busy -= 1
      this.#closed = false
      this.#admit()
    }
  }

  #admit(): void {
    for (;;) {
      const next = this.#queue[0]
      if (!next || this.#closed || this.#busy >= (next.alone ? 1 : this.#width)) return
      this.#queue.shift()
      this.#busy += 1
      this.#closed = next.alone
      next.enter()
    }
  }
}
