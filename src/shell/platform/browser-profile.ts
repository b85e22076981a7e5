import { spawnSync } from 'node:child_process'
import { readFileSync, readlinkSync, rmSync } from 'node:fs'
import { hostname } from 'node:os'
import { join } from 'node:path'

const POLITE_MS = 2000
const LONGEST_MS = 4000

/** The browser that holds the profile by its own lock, when that lock was made on this machine. */
function lockOwner(profileDir: string): number | undefined {
  try {
    const [, host, pid] = readlinkSync(join(profileDir, 'SingletonLock')).match(/^(.*)-(\d+)$/) ?? []
    return host === hostname() ? Number(pid) : undefined
  } catch {
    return undefined
  }
}

function commandLine(pid: number): string {
  try {
    return process.platform === 'linux'
      ? readFileSync(`/proc/${pid}/cmdline`, 'utf8')
      : spawnSync('ps', ['-o', 'args=', '-p', String(pid)], { encoding: 'utf8' }).stdout
  } catch {
    return ''
  }
}

/**
 * Takes the profile over from the browser of a studio that is gone. That browser may still hang on a question to
 * the user. Its lock also names the machine, so after a change of the host name it would hold for ever.
 * Call this only with the instance lock in hand.
 */
export async function releaseProfile(profileDir: string): Promise<void> {
  const owner = lockOwner(profileDir)
  const start = Date.now()
  // Another program may have the number of a browser that ended long ago.
  while (owner && commandLine(owner).includes(profileDir) && Date.now() - start < LONGEST_MS) {
    try {
      process.kill(owner, Date.now() - start < POLITE_MS ? 'SIGTERM' : 'SIGKILL')
    } catch {
      break // It has just ended.
    }
    await new Promise((resolve) => setTimeout(resolve, 50))
  }
  for (const name of ['SingletonLock', 'SingletonSocket', 'SingletonCookie'])
    rmSync(join(profileDir, name), { force: true })
}
