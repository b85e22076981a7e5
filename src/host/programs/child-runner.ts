import { type ChildProcess, type SpawnOptions, spawn, spawnSync } from 'node:child_process'
import { constants, setPriority } from 'node:os'
import { watchChild } from './child-watcher.ts'

/*
 * Every program that the studio runs starts here: without a shell, without a console window, in a process
 * group of its own, so that it can be ended with all its children. What still runs at the end of the program
 * is ended with it, also when the program is killed. Programs that outlive the studio, such as an installer, start with `launchProgram`.
 */

const running = new Set<ChildProcess>()
let endsWithProgram = false
const ERROR_TAIL_CHARS = 4000
const FORCED_KILL_AFTER_MS = 1500
const QUIT_KILL_AFTER_MS = 250
/** How long the output may stay open after a child's end; a program that it left behind can hold it. */
const LAST_OUTPUT_MS = 2000

export interface ChildOptions {
  cwd?: string
  env?: NodeJS.ProcessEnv
  /** Counts from the start of the process; after it the child is ended by force. */
  timeoutMs?: number
  signal?: AbortSignal
  /** How long the child may tidy up after `signal` before it is ended by force. */
  forceAfterMs?: number
  input?: string | Uint8Array
  /** The child shows the user a window; Windows would hide the first one of a program without a console. */
  showsWindow?: boolean
  /** Leaves the processors to what the user looks at, whenever both want them. */
  givesWay?: boolean
  /** Receives the output as it comes; nothing is then collected. */
  onStdout?: (chunk: Buffer) => void
  onStderr?: (text: string) => void
  /** The child is ended when it writes more than this. */
  maxOutputBytes?: number
}

export interface ChildResult {
  /** "missing": the program could not be started. */
  outcome: 'ended' | 'timeout' | 'aborted' | 'missing' | 'too-much-output'
  /** Exit code; null unless the child ended by itself. */
  code: number | null
  stdout: Buffer
  /** The last lines that the child wrote as errors. */
  errorTail: string
}

/** Whether the child has ended, however it did. */
export function hasEnded(child: ChildProcess): boolean {
  return child.exitCode !== null || child.signalCode !== null
}

/** Ends a child with this program, at the latest. */
export function trackChildProcess(child: ChildProcess | null | undefined): void {
  if (!child || hasEnded(child)) return
  if (!endsWithProgram) {
    endsWithProgram = true
    process.once('exit', () => {
      for (const left of running) killTreeNow(left)
    })
  }
  watchChild(child, running)
  running.add(child)
  const forget = () => running.delete(child)
  child.once('exit', forget)
  child.once('error', () => {
    if (child.pid === undefined) forget()
  })
}

/** Sends a signal to a child and everything that it started; the child itself may have ended. */
function signalGroup(child: ChildProcess, signal: NodeJS.Signals): void {
  if (child.pid === undefined) return
  try {
    process.kill(-child.pid, signal)
  } catch {
    // Not the leader of a group, or all are gone: at most the child itself is left.
    if (!hasEnded(child)) child.kill(signal)
  }
}

/** What makes Windows' taskkill end a child with its tree. */
const treeOf = (child: ChildProcess) => ['/pid', String(child.pid), '/T', '/F']

function killTreeNow(child: ChildProcess): void {
  if (process.platform !== 'win32' || child.pid === undefined) {
    signalGroup(child, 'SIGKILL')
    return
  }
  const killed = spawnSync('taskkill', treeOf(child), { windowsHide: true, stdio: 'ignore' })
  if (killed.status !== 0) child.kill('SIGKILL')
}

function endTree(child: ChildProcess, forceAfterMs: number): void {
  if (child.pid === undefined || hasEnded(child)) return
  if (process.platform === 'win32') {
    const killer = spawn('taskkill', treeOf(child), { windowsHide: true, stdio: 'ignore' })
    killer.on('error', () => child.kill('SIGKILL'))
    killer.on('exit', (code) => code !== 0 && child.kill('SIGKILL'))
    return
  }
  signalGroup(child, 'SIGTERM')
  const force = setTimeout(() => signalGroup(child, 'SIGKILL'), forceAfterMs)
  force.unref()
  child.once('exit', () => {
    clearTimeout(force)
    // Its own children may not have listened.
    signalGroup(child, 'SIGKILL')
  })
}

/** Ends a child with everything that it started, first politely, then by force. */
export function killProcessTree(child: ChildProcess): void {
  endTree(child, FORCED_KILL_AFTER_MS)
}

/** Ends every child that still runs, at once; settles when all are gone. */
export async function killAllChildren(graceMs = QUIT_KILL_AFTER_MS): Promise<void> {
  const children = [...running].filter((child) => child.pid !== undefined && !hasEnded(child))
  const gone = children.map((child) => new Promise<void>((resolve) => child.once('exit', () => resolve())))
  for (const child of children) endTree(child, graceMs)
  await Promise.all(gone)
}

/** Starts a program that lives on, such as a speech worker; the caller talks to its streams. */
export function startChild(
  program: string,
  args: readonly string[],
  options: SpawnOptions = {},
): ChildProcess {
  const child = spawn(program, args, {
    windowsHide: true,
    detached: process.platform !== 'win32',
    shell: false,
    ...options,
  })
  trackChildProcess(child)
  return child
}

/** Starts a program that outlives the studio, such as an installer or a browser; whether it started. */
export function launchProgram(
  program: string,
  args: readonly string[],
  options: Pick<SpawnOptions, 'windowsVerbatimArguments'> = {},
): Promise<boolean> {
  return new Promise((resolve) => {
    const child = spawn(program, args, { ...options, detached: true, stdio: 'ignore' })
    child.once('error', () => resolve(false))
    child.once('spawn', () => {
      child.unref()
      resolve(true)
    })
  })
}

/** Lowers the priority of a child that has just started; on Linux its threads only take over what is set by then. */
function giveWay(child: ChildProcess): void {
  if (child.pid === undefined) return
  try {
    setPriority(child.pid, constants.priority.PRIORITY_BELOW_NORMAL)
  } catch {
    // It has ended already, or the system doesn't let it.
  }
}

/** Runs a program to its end. Never rejects: the record says how it ended. */
export function runChild(
  program: string,
  args: readonly string[],
  options: ChildOptions = {},
): Promise<ChildResult> {
  const { timeoutMs, signal, input, onStdout, onStderr, maxOutputBytes } = options
  const { forceAfterMs = FORCED_KILL_AFTER_MS } = options
  const chunks: Buffer[] = []
  let size = 0
  let errorTail = ''
  const result = (outcome: ChildResult['outcome'], code: number | null): ChildResult => ({
    outcome,
    code,
    stdout: Buffer.concat(chunks),
    errorTail: errorTail.trim(),
  })
  if (signal?.aborted) return Promise.resolve(result('aborted', null))

  return new Promise((resolve) => {
    let cause: ChildResult['outcome'] = 'ended'
    let child: ChildProcess
    try {
      child = startChild(program, args, {
        cwd: options.cwd,
        env: options.env,
        windowsHide: !options.showsWindow,
        stdio: [input === undefined ? 'ignore' : 'pipe', 'pipe', 'pipe'],
      })
    } catch (error) {
      // Some refusals of the system, such as a command line that is too long, come at once.
      errorTail = String(error)
      return resolve(result('missing', null))
    }
    if (options.givesWay) giveWay(child)
    let givenUp: NodeJS.Timeout | undefined
    const end = (reason: ChildResult['outcome']) => {
      if (cause !== 'ended') return
      cause = reason
      endTree(child, reason === 'timeout' ? 0 : forceAfterMs)
      // A process that hangs in a driver can't be killed, but nobody has to wait for it.
      givenUp = setTimeout(() => finish(reason, null), FORCED_KILL_AFTER_MS + 500)
    }
    const timer = timeoutMs === undefined ? undefined : setTimeout(() => end('timeout'), timeoutMs)
    const onAbort = () => end('aborted')
    signal?.addEventListener('abort', onAbort, { once: true })

    child.stdout?.on('data', (chunk: Buffer) => {
      size += chunk.length
      if (maxOutputBytes !== undefined && size > maxOutputBytes) return end('too-much-output')
      if (onStdout) onStdout(chunk)
      else chunks.push(chunk)
    })
    child.stderr?.setEncoding('utf8').on('data', (text: string) => {
      errorTail = (errorTail + text).slice(-ERROR_TAIL_CHARS)
      onStderr?.(text)
    })
    if (input !== undefined) {
      // A child that ends before it has read everything breaks this pipe; its exit code tells the rest.
      child.stdin?.on('error', () => {})
      child.stdin?.end(input)
    }

    const finish = (outcome: ChildResult['outcome'], code: number | null) => {
      clearTimeout(timer)
      clearTimeout(givenUp)
      signal?.removeEventListener('abort', onAbort)
      resolve(result(outcome, code))
    }
    child.on('error', (error) => {
      if (child.pid !== undefined) return
      errorTail = String(error.message)
      finish('missing', null)
    })
    child.once('exit', () => {
      clearTimeout(timer)
      const closeOutput = () => {
        child.stdout?.destroy()
        child.stderr?.destroy()
      }
      // What the child wrote is read first, even when this process was busy all the time.
      const closing = setTimeout(() => setImmediate(closeOutput), LAST_OUTPUT_MS)
      child.once('close', () => clearTimeout(closing))
    })
    child.once('close', (code) => finish(cause, cause === 'ended' ? code : null))
  })
}
