import {
  JsonLinesWorker,
  nextCommandId,
  StartAttempts,
  type WorkerLine,
  WorkerTimeoutError,
} from '../../host/index.ts'
import { SPEECH_MESSAGES, SpeechError } from '../messages.ts'
import type { GpuProgram } from './gpu-program.ts'

/** Loading the model takes long. */
const START_MS = 150_000
export const ANSWER_MS = 150_000
const ID_PREFIX = 'omni_'
const ERROR_TAIL_CHARS = 1000

export type WorkerCommand = WorkerLine & { cmd: string; id?: string }

export const nextOmniId = () => nextCommandId(ID_PREFIX)

/** One process of the GPU engine, which is started again when it has ended. */
export class OmniVoiceWorkerDaemon {
  /** Of the last command, answer or start, in milliseconds. */
  lastUsedAt = 0
  lastPingAt = 0
  /** Called whenever it may take the next command, and when the process has ended. */
  onJobDone?: () => void
  readonly #findProgram: () => GpuProgram
  #process: JsonLinesWorker | undefined
  #ready = false
  readonly #starts = new StartAttempts()
  #starting: Promise<void> | undefined

  constructor(findProgram: () => GpuProgram) {
    this.#findProgram = findProgram
  }

  get isAlive(): boolean {
    return this.#ready && this.#process?.alive === true
  }

  get isStarting(): boolean {
    return this.#starting !== undefined
  }

  get isBusy(): boolean {
    return (this.#process?.pending ?? 0) > 0
  }

  /** Settles when the process takes commands; all callers share one start. */
  startDaemon(): Promise<void> {
    if (this.isAlive) return Promise.resolve()
    this.#starting ??= this.#starts
      .run(() => this.#start())
      .finally(() => {
        this.#starting = undefined
        if (this.isAlive) this.onJobDone?.()
      })
    return this.#starting
  }

  /** Sends a command and yields the reply when it tells of success. One that takes too long costs the process. */
  async sendCommand(command: WorkerCommand, timeoutMs = ANSWER_MS): Promise<WorkerLine> {
    const process = this.#process
    if (!process || !this.isAlive) throw new Error('the GPU speech worker is not available')
    this.lastUsedAt = performance.now()
    try {
      const reply = await process.request({ ...command, id: command.id ?? nextOmniId() }, timeoutMs)
      this.lastUsedAt = performance.now()
      if (reply.ok === true || reply.status === 'ok') return reply
      throw new Error(String(reply.error ?? reply.message ?? 'the GPU speech worker failed'))
    } catch (error) {
      if (error instanceof WorkerTimeoutError) process.stop()
      throw error
    } finally {
      if (!this.isBusy) this.onJobDone?.()
    }
  }

  /** Ends the process; commands in flight fail. */
  shutdown(): void {
    this.#ready = false
    this.#process?.stop()
  }

  async #start(): Promise<void> {
    const { program, args, cwd, env } = this.#findProgram()
    const lastCommand = { cmd: 'shutdown' }
    const process = new JsonLinesWorker(program, args, {
      cwd,
      env,
      errorTailChars: ERROR_TAIL_CHARS,
      lastCommand,
    })
    this.#process = process
    this.#ready = false
    // Whatever ended it: what waits for a worker is handed out again.
    void process.ended.then(() => this.onJobDone?.())
    try {
      await process.whenReady(START_MS)
      this.#ready = true
      this.lastUsedAt = performance.now()
      this.lastPingAt = this.lastUsedAt
    } catch (error) {
      process.stop()
      throw error instanceof WorkerTimeoutError ? new SpeechError(SPEECH_MESSAGES.slowGpuStart) : error
    }
  }
}
