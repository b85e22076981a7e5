import {
  JsonLinesWorker,
  nextCommandId,
  WorkerEndedError,
  type WorkerLine,
  WorkerTimeoutError,
} from '../../host/index.ts'
import { clamp } from '../../shared/index.ts'
import { SPEECH_MESSAGES, SpeechError } from '../messages.ts'
import { calculateRamSafeVieNeuSlots, calculateRamSafeVieNeuThreads } from './cpu-worker-size.ts'
import { WorkerSlots } from './worker-slots.ts'

/*
 * The one worker process of the CPU engine: started by the first scene that needs it, kept while scenes come,
 * stopped after a pause. A scene that fails takes the worker down, because nobody knows its state; the scenes
 * that were inside with it learn that it was not their fault.
 */

/** In milliseconds: for a start, for an answer to a sent command, and without any command. */
const LIMITS = { start: 120_000, answer: 60_000, idle: 90_000 }
export type WorkerLimits = typeof LIMITS
const ERROR_TAIL_CHARS = 800
/** After two failed starts in a row, the scenes that follow at once share their message. */
const FAILED_START_HOLDS_MS = 2000

interface InferCommand {
  text: string
  outputPath: string
  voiceId: string
  refAudio: string
  tailPadSec: number
  speed: number
}

export interface WorkerProgram {
  program: string
  args: readonly string[]
  env: NodeJS.ProcessEnv
}

/** Tells what to start; throws a sentence for the user when something is missing. */
type FindWorkerProgram = (slots: number, threads: number) => Promise<WorkerProgram>

export type SendInferCommand = (command: InferCommand) => Promise<WorkerLine>

/** The worker went away under a scene that need not have caused it; the scene may try again. */
class WorkerLostError extends Error {
  override name = 'WorkerLostError'
  /** One of the scenes inside made the worker crash, perhaps this one. */
  readonly suspect: boolean

  constructor(message: string, suspect: boolean) {
    super(message)
    this.suspect = suspect
  }
}

export class CpuSpeechWorker {
  /** What the worker announced; before its first start, one. */
  workerActiveSlots = 1
  readonly #findProgram: FindWorkerProgram
  readonly #limits: WorkerLimits
  readonly #slots = new WorkerSlots(calculateRamSafeVieNeuSlots())
  #process: JsonLinesWorker | undefined
  #starting: Promise<JsonLinesWorker> | undefined
  #idleTimer: NodeJS.Timeout | undefined
  #failedStarts = { count: 0, at: 0, error: undefined as unknown }
  #shutDown = false

  constructor(findProgram: FindWorkerProgram, limits: Partial<WorkerLimits> = {}) {
    this.#findProgram = findProgram
    this.#limits = { ...LIMITS, ...limits }
  }

  /** The running worker, or a start that all callers share. */
  startWarmWorkerIfNeeded(): Promise<JsonLinesWorker> {
    if (this.#shutDown) return Promise.reject(new SpeechError(SPEECH_MESSAGES.stopped))
    if (this.#starting) return this.#starting
    if (this.#process?.alive) return Promise.resolve(this.#process)
    this.#starting = this.#start().finally(() => {
      this.#starting = undefined
    })
    return this.#starting
  }

  /**
   * Makes one spoken text with `attempt`, which sends its command and takes the result over. A failed attempt is
   * repeated once, on a fresh worker. A text that lost its worker to another one has not used an attempt; after
   * a crash with several inside, each goes in alone, so that the guilty one fails by itself.
   */
  async speak(attempt: (send: SendInferCommand) => Promise<void>): Promise<void> {
    let failures = 0
    let alone = false
    for (;;) {
      let process: JsonLinesWorker | undefined
      const send: SendInferCommand = async (command) => {
        // The start tells how many slots there are.
        await this.startWarmWorkerIfNeeded()
        return this.#slots.run(alone, async () => {
          process = await this.startWarmWorkerIfNeeded()
          return this.sendInferCommand(process, command)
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
        if (failures === 2 || this.#shutDown) throw error
        if (process) this.retire(process)
      }
    }
  }

  /** Ends this process if it is still the current one; the next command starts a new one. */
  retire(process: JsonLinesWorker): void {
    if (process === this.#process) process.stop()
  }

  /** Lets the worker live for another while. */
  resetWorkerIdleTimer(): void {
    clearTimeout(this.#idleTimer)
    this.#idleTimer = setTimeout(() => {
      if (this.#process?.pending === 0) this.#process.stop()
    }, this.#limits.idle).unref()
  }

  /** Ends the worker for good: commands in flight fail, and no further one starts. */
  shutdownVieNeuDaemon(): void {
    this.#shutDown = true
    clearTimeout(this.#idleTimer)
    this.#process?.stop()
  }

  /** Sends one command and yields the worker's reply when it tells of success. */
  async sendInferCommand(process: JsonLinesWorker, command: InferCommand): Promise<WorkerLine> {
    const line = {
      id: nextCommandId('vn_'),
      action: 'infer',
      text: command.text,
      output_path: command.outputPath,
      voice: command.voiceId,
      ref_audio: command.refAudio,
      trim_silence: true,
      tail_pad_sec: command.tailPadSec,
      speed: command.speed,
    }
    try {
      const reply = await process.request(line, this.#limits.answer)
      if (reply.status === 'ok' || reply.type === 'done') return reply
      throw new Error(String(reply.message ?? 'speech synthesis failed'))
    } catch (error) {
      // The text that got no answer still holds its slot in the worker.
      if (error instanceof WorkerTimeoutError) this.retire(process)
      // Only when the process is gone can nothing write to the output file any more.
      if (!process.alive) await process.ended
      throw error instanceof WorkerEndedError ? this.#whoseFault(error) : error
    } finally {
      this.resetWorkerIdleTimer()
    }
  }

  #whoseFault(error: WorkerEndedError): Error {
    if (this.#shutDown) return new SpeechError(SPEECH_MESSAGES.stopped)
    if (!error.stopped && error.lostCommands === 1) return error
    return new WorkerLostError(error.message, !error.stopped && error.lostCommands > 1)
  }

  async #start(): Promise<JsonLinesWorker> {
    const failed = this.#failedStarts
    if (failed.count >= 2) {
      if (Date.now() - failed.at < FAILED_START_HOLDS_MS) throw failed.error
      failed.count = 0
    }
    try {
      const process = await this.#launch()
      failed.count = 0
      return process
    } catch (error) {
      this.#failedStarts = { count: failed.count + 1, at: Date.now(), error }
      throw error
    }
  }

  async #launch(): Promise<JsonLinesWorker> {
    const slots = calculateRamSafeVieNeuSlots()
    const { program, args, env } = await this.#findProgram(slots, calculateRamSafeVieNeuThreads(slots))
    if (this.#shutDown) throw new SpeechError(SPEECH_MESSAGES.stopped)
    const process = new JsonLinesWorker(program, args, { env, errorTailChars: ERROR_TAIL_CHARS })
    this.#process = process
    try {
      const line = await process.whenReady(this.#limits.start)
      this.workerActiveSlots = clamp(Math.floor(Number(line.slots)) || 1, 1, 4)
      this.#slots.width = this.workerActiveSlots
      this.resetWorkerIdleTimer()
      return process
    } catch (error) {
      process.stop()
      if (this.#shutDown) throw new SpeechError(SPEECH_MESSAGES.stopped)
      throw error instanceof WorkerTimeoutError ? new SpeechError(SPEECH_MESSAGES.slowStart) : error
    }
  }
}
