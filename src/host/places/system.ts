import { existsSync, readdirSync, statSync } from 'node:fs'
import { homedir, tmpdir } from 'node:os'
import path, { type PlatformPath } from 'node:path'

/** What a lookup must know about the computer; tests describe other systems with it. */
export interface HostSystem {
  platform: NodeJS.Platform
  env: Readonly<Record<string, string | undefined>>
  home: string
  temp: string
  path: PlatformPath
}

/** The computer that the program runs on. */
export function thisSystem(): HostSystem {
  return { platform: process.platform, env: process.env, home: homedir(), temp: tmpdir(), path }
}

/** The bytes of a file, links followed; -1 for what is no file or can't be read. */
export function fileSize(file: string): number {
  try {
    const status = statSync(file)
    return status.isFile() ? status.size : -1
  } catch {
    return -1
  }
}

/** Whether a path leads to a file; links are followed, and what can't be read counts as absent. */
export const isFile = (file: string) => fileSize(file) >= 0

/** The names in a folder; one that is missing or can't be read has none. */
export function listNames(folder: string): string[] {
  try {
    return readdirSync(folder)
  } catch {
    return []
  }
}

/** The first path at which something exists; empty candidates are passed over. */
export function firstExisting(candidates: readonly (string | null | undefined)[]): string | undefined {
  return candidates.find((candidate): candidate is string => !!candidate && existsSync(candidate))
}
