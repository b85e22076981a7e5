import type { ChildProcess } from 'node:child_process'
import { StringDecoder } from 'node:string_decoder'
import { hasEnded, killProcessTree, startChild } from './child-runner.ts'

/*
 * One client for every Python worker. Commands and replies are JSON objects, one a line, over the worker's
 * standard streams; a reply carries the id of its command, and replies come in any order. A client belongs to
 * one process: after its end a new client is made, so an old process can never disturb a new one.
 */

export type WorkerLine = Record<string, unknown>

export interface WorkerOptions {
  cwd?: string
  env?: NodeJS.ProcessEnv
  /** How much of the worker's error output is kept for messages. */
  errorTailChars?: number
  /** Receives every line that answers no command, such as progress. */
  onLine?: (line: WorkerLine) => void
  /** What a worker that is stopped hears last. */
  lastCommand?: WorkerLine
}

/** The worker ended before it had answered. */
export class WorkerEndedError extends Error {
  override name = 'WorkerEndedError'
  /** `stop` ended it; otherwise it ended by itself. */
  readonly stopped: boolean
  /** How many commands were lost together. */
  readonly lostCommands: number

  constructor(message: string, stopped: boolean, lostCommands: number) {
    super(message)
    this.stopped = stopped
    this.lostCommands = lostCommands
  }
}

/** The worker did not answer in time; it may still be busy with the command. */
export class WorkerTimeoutError extends Error {
  override name = 'WorkerTimeoutError'
}

interface Waiting {
  resolve(line: WorkerLine): void
  reject(error: Error): void
  timer: NodeJS.Timeout
}

const LAST_OUTPUT_MS = 500

let commandCount = 0

/** A command id that no other command of this program has. */
export function nextCommandId(prefix: string): string {
  commandCount += 1
  return `${prefix}${Date.now()}_${commandCount}`
}

export class JsonLinesWorker {
  /** Settles when the process is gone. */
  readonly ended: Promise<void>
  readonly #child: ChildProcess
  readonly #waiting = new Map<string, Waiting>()
  readonly #onLine?: (line: WorkerLine) => void
  readonly #lastCommand?: WorkerLine
  readonly #ready = Promise.withResolvers<WorkerLine>()
  #started = false
  #end: { stopped: boolean } | undefined
  #errorTail = ''

  constructor(program: string, args: readonly string[], options: WorkerOptions = {}) {
    const { cwd, env = process.env, errorTailChars = 1000, onLine, lastCommand } = options
    this.#onLine = onLine
    this.#lastCommand = lastCommand
    this.#ready.promise.catch(() => {}) // Not every worker announces itself, so nobody may be listening.
    this.#child = startChild(program, args, {
      cwd,
      env: { ...env, PYTHONIOENCODING: 'utf-8' },
      stdio: ['pipe', 'pipe', 'pipe'],
    })
    // A worker that is ending breaks this pipe; its end tells the rest.
    this.#child.stdin?.on('error', () => {})
    this.#readLines()
    this.#child.stderr?.setEncoding('utf8').on('data', (text: string) => {
      this.#errorTail = (this.#errorTail + text).slice(-errorTailChars)
    })

    this.ended = new Promise((resolve) => {
      const finish = (message: string) => {
        this.#finish(message, false)
        resolve()
      }
      this.#child.once('error', (error) => finish(error.message))
      this.#child.once('exit', (code, signal) => {
        const end = () => finish(`worker exited (${code ?? signal}) ${this.#errorTail}`.trim())
        // The last lines of output may come after the exit; a child of the worker may keep the pipe open.
        this.#child.once('close', end)
        setTimeout(end, LAST_OUTPUT_MS).unref()
      })
    })
  }

  /** Whether commands can still be sent. */
  get alive(): boolean {
    return this.#end === undefined && !hasEnded(this.#child)
  }

  /** Number of commands without an answer so far. */
  get pending(): number {
    return this.#waiting.size
  }

  /** The worker's readiness line; rejects when the worker reports a failed start, ends or takes too long. */
  async whenReady(timeoutMs: number): Promise<WorkerLine> {
    const timer = setTimeout(
      () => this.#ready.reject(new WorkerTimeoutError(`not ready within ${timeoutMs / 1000} s`)),
      timeoutMs,
    )
    try {
      return await this.#ready.promise
    } finally {
      clearTimeout(timer)
    }
  }

  /** Sends a command with an id and yields the worker's reply to it, whatever the reply says. */
  request(command: WorkerLine & { id: string }, timeoutMs: number): Promise<WorkerLine> {
    return new Promise((resolve, reject) => {
      if (!this.alive)
        return reject(new WorkerEndedError('worker is not running', this.#end?.stopped === true, 0))
      const timer = setTimeout(() => {
        this.#waiting.delete(command.id)
        reject(new WorkerTimeoutError(`no answer within ${timeoutMs / 1000} s`))
      }, timeoutMs)
      this.#waiting.set(command.id, { resolve, reject, timer })
      this.send(command)
    })
  }

  /** Writes one line to the worker without waiting for an answer. */
  send(line: WorkerLine): void {
    this.#child.stdin?.write(`${JSON.stringify(line)}\n`)
  }

  /** Ends the worker with everything that it started; commands in flight fail at once. */
  stop(): void {
    if (this.#lastCommand && this.alive) this.send(this.#lastCommand)
    this.#finish('worker was stopped', true)
    killProcessTree(this.#child)
  }

  #finish(message: string, stopped: boolean): void {
    if (this.#end) return
    this.#end = { stopped }
    const error = new WorkerEndedError(message, stopped, this.#waiting.size)
    this.#ready.reject(error)
    for (const { reject, timer } of this.#waiting.values()) {
      clearTimeout(timer)
      reject(error)
    }
    this.#waiting.clear()
  }

  #readLines(): void {
    // A letter can be split between two chunks of output.
    const decoder = new StringDecoder('utf8')
    let rest = ''
    this.#child.stdout?.on('data', (chunk: Buffer) => {
      const lines = (rest + decoder.write(chunk)).split('\n')
      rest = lines.pop() ?? ''
      for (const line of lines) this.#take(line)
    })
  }

  #take(text: string): void {
    let line: unknown
    try {
      line = JSON.parse(text)
    } catch {
      return // Libraries print what they like; only JSON objects belong to the conversation.
    }
    if (typeof line !== 'object' || line === null || Array.isArray(line)) return
    const record = line as WorkerLine
    const waiting = this.#waiting.get(String(record.id))
    if (waiting) {
      clearTimeout(waiting.timer)
      this.#waiting.delete(String(record.id))
      waiting.resolve(record)
    } else if (record.id === undefined) {
      this.#takeEvent(record)
    }
  }

  #takeEvent(line: WorkerLine): void {
    if (!this.#started && line.status === 'ready') {
      this.#started = true
      this.#ready.resolve(line)
    } else if (!this.#started && (line.type === 'error' || line.status === 'error' || line.ok === false)) {
      this.#ready.reject(new Error(String(line.message ?? line.error ?? 'worker could not start')))
    }
    this.#onLine?.(line)
  }
}
