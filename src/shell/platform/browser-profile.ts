import { readFileSync, readlinkSync, rmSync } from 'node:fs'
import { hostname } from 'node:os'
import { join } from 'node:path'

const BROWSER_END_MS = 3000

function ownerOf(profileDir: string): number | undefined {
  try {
    const [, host, pid] = readlinkSync(join(profileDir, 'SingletonLock')).match(/^(.*)-(\d+)$/) ?? []
    return host === hostname() ? Number(pid) : undefined
  } catch {
    return undefined
  }
}

function usesProfile(pid: number, profileDir: string): boolean {
  try {
    return readFileSync(`/proc/${pid}/cmdline`, 'utf8').includes(profileDir)
  } catch {
    return false
  }
}

/**
 * Takes the profile over from a browser that is gone. Its lock names the machine, so after a change of the host
 * name it would hold for ever. The browser of a studio that was killed ends by itself, but needs a moment.
 * Call this only with the instance lock in hand.
 */
export async function releaseProfile(profileDir: string): Promise<void> {
  const owner = ownerOf(profileDir)
  const end = Date.now() + BROWSER_END_MS
  while (owner && usesProfile(owner, profileDir) && Date.now() < end)
    await new Promise((resolve) => setTimeout(resolve, 50))
  for (const name of ['SingletonLock', 'SingletonSocket', 'SingletonCookie'])
    rmSync(join(profileDir, name), { force: true })
}
