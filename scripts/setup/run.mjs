import { spawnSync } from 'node:child_process'
import { join } from 'node:path'
import { fileURLToPath } from 'node:url'

const ROOT = fileURLToPath(new URL('../..', import.meta.url))

/** A path in the program's own folder. */
export const inRoot = (...parts) => join(ROOT, ...parts)

/** Tells the user something; standard output belongs to the program that starts next. */
export const say = (text) => process.stderr.write(`[setup] ${text}\n`)

/** Runs a program to its end; whether it did its work. */
export function run(program, args, env = {}) {
  // File descriptor 2 twice: what the programs print is news about the set-up.
  const { status } = spawnSync(program, args, {
    cwd: ROOT,
    stdio: ['ignore', 2, 2],
    env: { ...process.env, ...env },
  })
  return status === 0
}
