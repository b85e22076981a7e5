import { readdir, rm, stat } from 'node:fs/promises'
import { join } from 'node:path'

/** Where the program writes files under names of their own until they are finished, and how many folders deep. */
const PLACES: readonly [folder: string, depth: number][] = [
  ['.', 0],
  ['speech-cache', 2],
  ['tts-cache', 0],
  ['harvested', 1],
  ['clips', 0],
]
const UNFINISHED = /^draft-|\.tmp$/

async function sweep(folder: string, depth: number, before: number): Promise<void> {
  const entries = await readdir(folder, { withFileTypes: true }).catch(() => [])
  for (const entry of entries) {
    const path = join(folder, entry.name)
    if (entry.isDirectory() && depth > 0) await sweep(path, depth - 1, before)
    if (!entry.isFile() || !UNFINISHED.test(entry.name)) continue
    const written = (await stat(path).catch(() => undefined))?.mtimeMs ?? before
    if (written < before) await rm(path, { force: true })
  }
}

/**
 * Removes the unfinished speech, pictures and records that a killed program left in the user's folder. Nobody else
 * works there; what was written since this program began is its own.
 */
export async function removeLeftDrafts(userDataDir: string): Promise<void> {
  const before = Date.now() - process.uptime() * 1000
  for (const [folder, depth] of PLACES) await sweep(join(userDataDir, folder), depth, before)
}
