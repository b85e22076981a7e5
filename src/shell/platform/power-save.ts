import type { ChildProcess } from 'node:child_process'
import { killProcessTree, startChild } from '../../host/index.ts'
import type { Command } from './dialog-commands.ts'

const WINDOWS_SCRIPT = `
$call = '[DllImport("kernel32.dll")] public static extern uint SetThreadExecutionState(uint flags);'
(Add-Type -MemberDefinition $call -Name Power -Namespace Lumetra -PassThru)::SetThreadExecutionState(2147483649)
[Console]::In.ReadToEnd()`

/**
 * A program that keeps the computer awake until its input ends. Our end of that pipe closes with us, however we
 * end: a killed studio never leaves a computer that can't sleep.
 */
export function stayAwakeCommand(platform: NodeJS.Platform): Command {
  if (platform === 'darwin') return { program: 'caffeinate', args: ['-i', 'cat'] }
  if (platform === 'win32')
    return { program: 'powershell.exe', args: ['-NoProfile', '-Command', WINDOWS_SCRIPT] }
  const why = ['--who=Lumetra', '--why=Đang xuất video']
  return { program: 'systemd-inhibit', args: ['--what=idle:sleep', ...why, 'cat'] }
}

/** Keeps the computer from falling asleep during a render; the screen may go dark. */
export class PowerSaveBlocker {
  readonly #held = new Map<number, ChildProcess>()
  #nextId = 1

  /** Holds a block and answers its id. Where the system offers none, the render goes on without. */
  start(): number {
    const { program, args } = stayAwakeCommand(process.platform)
    const id = this.#nextId++
    const child = startChild(program, args, { stdio: ['pipe', 'ignore', 'ignore'] })
    child.on('error', () => this.#held.delete(id))
    child.stdin?.on('error', () => {})
    this.#held.set(id, child)
    return id
  }

  stop(id: number): void {
    const child = this.#held.get(id)
    this.#held.delete(id)
    if (child) killProcessTree(child)
  }
}
