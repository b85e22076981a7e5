import {
  JsonLinesWorker,
  nextCommandId,
  WorkerEndedError,
  type WorkerLine,
  WorkerTimeoutError,
} from './json-lines-worker.ts'
import { StartAttempts } from './start-attempts.ts'
import { WorkerSlots } from './worker-slots.ts'

/*
 * The one worker process of an engine: started by the first task that needs it, kept while tasks come, stopped
 * after a pause. A task that breaks the worker takes it down; the tasks that were inside with it learn that it
 * was not their fault.
 */

/** In milliseconds: for a start, for an answer to a sent command, and without any command. */
export interface WorkerLimits {
  start: number
  answer: number
  idle: number | (() => number)
}

export interface WorkerProgram {
  program: string
  args: readonly string[]
  env: NodeJS.ProcessEnv
}

/** What one engine's worker has of its own. */
export interface EngineWorkerSetup {
  /** Tells what to start; throws a sentence for the user when something is missing. */
  findProgram(): Promise<WorkerProgram>
  limits: WorkerLimits
  /** How the ids of its commands begin. */
  idPrefix: string
  /** How much of its error output is kept for messages. */
  errorTailChars?: number
  /**
   * How many commands go in at once: by the line with which it says that it is ready, or before the first start. A
   * worker that can take more by and by says so in further lines of this kind.
   */
  width(ready?: WorkerLine): number
  /** Throws when the line tells of another worker than the wanted one; the start has failed then. */
  checkReady?(ready: WorkerLine): void
  /** What the user reads. */
  errors: {
    stopped(): Error
    slowStart(): Error
    /** In place of what the worker says about its failed start. */
    failedStart?(error: unknown): Error
  }
  /** Receives what the worker says without being asked, such as its progress. */
  onLine?(line: WorkerLine): void
  /** What each command passes on its way to the ready worker, such as a queue; it may refuse the reply. */
  pass?(send: () => Promise<WorkerLine>, command: WorkerLine): Promise<WorkerLine>
  /** Whether a failed attempt is repeated, once and on a fresh worker; without this rule it always is. */
  isWorthFreshWorker?(error: unknown): boolean
}

/** Sends one command and yields the worker's reply, whatever it says. */
export type SendCommand = (command: WorkerLine, answerMs?: number) => Promise<WorkerLine>

/** The worker went away under a task that need not have caused it; the task may try again. */
class WorkerLostError extends Error {
  override name = 'WorkerLostError'
  /** One of the tasks inside made the worker crash, perhaps this one. */
  readonly suspect: boolean

  constructor(message: string, suspect: boolean) {
    super(message)
    this.suspect = suspect
  }
}

export class EngineWorker {
  /** How many commands are inside at most. */
  width: number
  readonly #setup: EngineWorkerSetup
  readonly #slots: WorkerSlots
  #process: JsonLinesWorker | undefined
  #starting: Promise<JsonLinesWorker> | undefined
  #idleTimer: NodeJS.Timeout | undefined
  readonly #starts = new StartAttempts()
  #shutDown = false

  constructor(setup: EngineWorkerSetup) {
    this.#setup = setup
    this.width = setup.width()
    this.#slots = new WorkerSlots(this.width)
  }

  /** Whether a command would be taken at once. */
  get isReady(): boolean {
    return !this.#starting && this.#process?.alive === true
  }

  /** The running worker, or a start that all callers share. */
  start(): Promise<JsonLinesWorker> {
    if (this.#shutDown) return Promise.reject(this.#setup.errors.stopped())
    if (this.#starting) return this.#starting
    if (this.#process?.alive) return Promise.resolve(this.#process)
    this.#starting = this.#starts
      .run(() => this.#launch())
      .finally(() => {
        this.#starting = undefined
      })
    return this.#starting
  }

  /**
   * Does one task with `attempt`, which sends its command and takes the result over. A failed attempt is repeated
   * once, on a fresh worker. A task that lost its worker to another one has not used an attempt; after a crash
   * with several inside, each goes in alone, so that the guilty one fails by itself.
   */
  async run<T>(attempt: (send: SendCommand) => Promise<T>): Promise<T> {
    let failures = 0
    let alone = false
    for (;;) {
      let process: JsonLinesWorker | undefined
      const send: SendCommand = async (command, answerMs) => {
        // The start tells how many commands go in.
        await this.start()
        return this.#slots.run(alone, async () => {
          process = await this.start()
          return this.#send(process, command, answerMs)
        })
      }
      try {
        return await attempt(send)
      } catch (error) {
        if (error instanceof WorkerLostError) {
          alone ||= error.suspect
          continue
        }
        failures += 1
        const again = this.#setup.isWorthFreshWorker?.(error) ?? true
        if (failures === 2 || this.#shutDown || !again) throw error
        if (process) this.#retire(process)
      }
    }
  }

  /** Ends the worker for good: commands in flight fail, and no further one starts. */
  stop(): void {
    this.#shutDown = true
    clearTimeout(this.#idleTimer)
    this.#process?.stop()
  }

  async #send(process: JsonLinesWorker, command: WorkerLine, answerMs = this.#setup.limits.answer) {
    const { idPrefix, pass = (send) => send() } = this.#setup
    const request = () => process.request({ id: nextCommandId(idPrefix), ...command }, answerMs)
    try {
      return await pass(request, command)
    } catch (error) {
      // The task that got no answer still holds its slot in the worker.
      if (error instanceof WorkerTimeoutError) this.#retire(process)
      // Only when the process is gone can nothing write to the output file any more.
      if (!process.alive) await process.ended
      throw error instanceof WorkerEndedError ? this.#whoseFault(error) : error
    } finally {
      this.#liveOn()
    }
  }

  /** Ends this process if it is still the current one; the next command starts a new one. */
  #retire(process: JsonLinesWorker): void {
    if (process === this.#process) process.stop()
  }

  /** Lets the worker live for another while. */
  #liveOn(): void {
    clearTimeout(this.#idleTimer)
    const { idle } = this.#setup.limits
    this.#idleTimer = setTimeout(
      () => {
        if (this.#process?.pending === 0) this.#process.stop()
      },
      typeof idle === 'function' ? idle() : idle,
    ).unref()
  }

  #whoseFault(error: WorkerEndedError): Error {
    if (this.#shutDown) return this.#setup.errors.stopped()
    if (!error.stopped && error.lostCommands === 1) return error
    return new WorkerLostError(error.message, !error.stopped && error.lostCommands > 1)
  }

  async #launch(): Promise<JsonLinesWorker> {
    const { findProgram, errors, errorTailChars, limits } = this.#setup
    const { program, args, env } = await findProgram()
    if (this.#shutDown) throw errors.stopped()
    const onLine = (line: WorkerLine) => {
      this.#setup.onLine?.(line)
      if (line.status !== 'ready' || process !== this.#process) return
      this.width = this.#setup.width(line)
      this.#slots.width = this.width
    }
    const process = new JsonLinesWorker(program, args, { env, errorTailChars, onLine })
    this.#process = process
    try {
      const ready = await process.whenReady(limits.start)
      this.#setup.checkReady?.(ready)
      this.#liveOn()
      return process
    } catch (error) {
      process.stop()
      if (this.#shutDown) throw errors.stopped()
      if (errors.failedStart) throw errors.failedStart(error)
      throw error instanceof WorkerTimeoutError ? errors.slowStart() : error
    }
  }
}
