import { availableParallelism, freemem, totalmem } from 'node:os'
import { clamp } from '../../shared/index.ts'
import { FinalRenderError } from './ffmpeg-run.ts'

/** What one part of a film takes when it is well under way. */
const PART_BYTES = 0.4 * 1024 ** 3
/** So long a part may need until its memory is missing from what is free. */
const GROWING_MS = 4000
/** Consumer cards allow few encoders at once, and other programs hold some. */
const CARD_SESSIONS = 2

interface Machine {
  cores: number
  freeBytes(): number
}

const THIS_MACHINE: Machine = {
  cores: availableParallelism(),
  // macOS keeps nearly all memory in use and gives it back on demand.
  freeBytes: () => (process.platform === 'darwin' ? totalmem() / 4 : freemem()),
}

/** Who asks for a place. */
export interface PlaceRequest {
  /** The export; the places are shared out evenly among all that wait. */
  owner: object
  /** It encodes on the graphics card. */
  onCard: boolean
  /** Stops the waiting. */
  signal: AbortSignal
}

interface Runner extends PlaceRequest {
  since: number
  /** Another one was on the card meanwhile. */
  hadCompany: boolean
}

interface Waiter extends PlaceRequest {
  enter(runner: Runner): void
}

/** The places in which this program renders, for the parts of all its films together. */
export class RenderPlaces {
  /** How many parts run at once when there is memory for them. */
  readonly count: number
  /** How many threads each encoder gets. */
  readonly threads: number
  readonly #machine: Machine
  readonly #running = new Set<Runner>()
  #waiting: Waiter[] = []
  #cardSessions = CARD_SESSIONS

  constructor(machine = THIS_MACHINE) {
    this.#machine = machine
    this.count = clamp(Math.round((machine.cores * 5) / 8), 1, 5)
    this.threads = Math.ceil(machine.cores / this.count)
  }

  /** Runs a task as soon as there is a place. One that the card refused beside another is run again by itself. */
  async run(request: PlaceRequest, task: () => Promise<void>): Promise<void> {
    const runner = await this.#enter(request)
    let isRefused = false
    try {
      await task()
    } catch (error) {
      isRefused = runner.hadCompany && !(error instanceof FinalRenderError)
      if (!isRefused) throw error
      this.#cardSessions = 1
    } finally {
      this.#running.delete(runner)
      this.#admit()
    }
    if (isRefused) await this.run(request, task)
  }

  #enter(request: PlaceRequest): Promise<Runner> {
    return new Promise((resolve, reject) => {
      const { signal } = request
      const stop = () => {
        this.#waiting = this.#waiting.filter((waiter) => waiter !== own)
        reject(signal.reason)
      }
      const own: Waiter = {
        ...request,
        enter: (runner) => {
          signal.removeEventListener('abort', stop)
          resolve(runner)
        },
      }
      if (signal.aborted) return stop()
      signal.addEventListener('abort', stop, { once: true })
      this.#waiting.push(own)
      this.#admit()
    })
  }

  #admit(): void {
    if (this.#running.size + this.#waiting.length === 0) this.#cardSessions = CARD_SESSIONS
    for (let next = this.#next(); next; next = this.#next()) {
      this.#waiting.splice(this.#waiting.indexOf(next), 1)
      const others = [...this.#running].filter(({ onCard }) => onCard && next!.onCard)
      const runner = { ...next, since: Date.now(), hadCompany: others.length > 0 }
      for (const other of others) other.hadCompany = true
      this.#running.add(runner)
      next.enter(runner)
    }
  }

  /** Who may enter now: of all that fit, the first one of the export that has the fewest places. */
  #next(): Waiter | undefined {
    const running = [...this.#running]
    const growing = running.filter(({ since }) => Date.now() - since < GROWING_MS).length
    const hasRoom =
      running.length === 0 ||
      (running.length < this.count && this.#machine.freeBytes() >= PART_BYTES * (growing + 1))
    if (!hasRoom) return undefined
    const placesOf = ({ owner }: Waiter) => running.filter((runner) => runner.owner === owner).length
    const isCardFree = running.filter(({ onCard }) => onCard).length < this.#cardSessions
    return this.#waiting
      .filter(({ onCard }) => !onCard || isCardFree)
      .reduce<Waiter | undefined>(
        (best, waiter) => (best && placesOf(best) <= placesOf(waiter) ? best : waiter),
        undefined,
      )
  }
}
