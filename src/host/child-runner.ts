import { type ChildProcess, type SpawnOptions, spawn } from 'node:child_process'

/*
 * Every program that the studio runs starts here: without a shell, without a console window, in a process
 * group of its own, so that it can be ended with all its children. What still runs at the end of the program
 * is ended by `killAllChildren`.
 */

const running = new Set<ChildProcess>()
const ERROR_TAIL_CHARS = 4000
const FORCED_KILL_AFTER_MS = 1500

export interface ChildOptions {
  cwd?: string
  env?: NodeJS.ProcessEnv
  /** Counts from the start of the process. */
  timeoutMs?: number
  signal?: AbortSignal
  input?: string | Uint8Array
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

/** Makes `killAllChildren` end this child too. */
export function trackChildProcess(child: ChildProcess): void {
  running.add(child)
  const forget = () => running.delete(child)
  child.once('exit', forget)
  child.once('error', forget)
}

function signalTree(child: ChildProcess, signal: NodeJS.Signals): void {
  if (child.pid === undefined || hasEnded(child)) return
  if (process.platform === 'win32') {
    spawn('taskkill', ['/pid', String(child.pid), '/T', '/F'], { windowsHide: true, stdio: 'ignore' }).on(
      'error',
      () => child.kill('SIGKILL'),
    )
    return
  }
  try {
    process.kill(-child.pid, signal)
  } catch {
    // Not the leader of a group: end the child alone.
    child.kill(signal)
  }
}

/** Ends a child with everything that it started, first politely, then by force. */
export function killProcessTree(child: ChildProcess): void {
  signalTree(child, 'SIGTERM')
  const force = setTimeout(() => signalTree(child, 'SIGKILL'), FORCED_KILL_AFTER_MS)
  force.unref()
  child.once('exit', () => clearTimeout(force))
}

/** Ends every child that still runs; settles when all are gone. */
export async function killAllChildren(graceMs = 400): Promise<void> {
  const children = [...running].filter((child) => !hasEnded(child))
  const gone = children.map((child) => new Promise<void>((resolve) => child.once('exit', () => resolve())))
  for (const child of children) signalTree(child, 'SIGTERM')
  const force = setTimeout(() => {
    for (const child of children) signalTree(child, 'SIGKILL')
  }, graceMs)
  await Promise.all(gone)
  clearTimeout(force)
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

/** Runs a program to its end. Never rejects: the record says how it ended. */
export function runChild(
  program: string,
  args: readonly string[],
  options: ChildOptions = {},
): Promise<ChildResult> {
  const { timeoutMs, signal, input, onStdout, onStderr, maxOutputBytes } = options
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
    const child = startChild(program, args, {
      cwd: options.cwd,
      env: options.env,
      stdio: [input === undefined ? 'ignore' : 'pipe', 'pipe', 'pipe'],
    })
    const end = (reason: ChildResult['outcome']) => {
      if (cause !== 'ended') return
      cause = reason
      killProcessTree(child)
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
      signal?.removeEventListener('abort', onAbort)
      resolve(result(outcome, code))
    }
    child.once('error', (error) => {
      errorTail = String(error.message)
      finish('missing', null)
    })
    child.once('close', (code) => finish(cause, cause === 'ended' ? code : null))
  })
}
