import { statSync } from 'node:fs'
import { homedir, tmpdir } from 'node:os'
import path, { type PlatformPath } from 'node:path'

/** What a lookup must know about the computer; tests describe other systems with it. */
export interface HostSystem {
  platform: NodeJS.Platform
  env: Readonly<Record<string, string | undefined>>
  home: string
  temp: string
}

/** The computer that the program runs on. */
export function thisSystem(): HostSystem {
  return { platform: process.platform, env: process.env, home: homedir(), temp: tmpdir() }
}

/** The path rules of a system. */
export function pathRules(system: Pick<HostSystem, 'platform'>): PlatformPath {
  return system.platform === 'win32' ? path.win32 : path.posix
}

/** Whether a path leads to a file; links are followed, and what can't be read counts as absent. */
export function isFile(file: string): boolean {
  try {
    return statSync(file).isFile()
  } catch {
    return false
  }
}
