import { readdir, rm } from 'node:fs/promises'
import { basename, join } from 'node:path'
import { randomText } from '../../host/index.ts'
import { getHarvestDirForJob } from '../files/harvest-folders.ts'

/** Ends a run whose answer nobody will read; no picture of it stays. */
export const PROGRAM_ENDS = 'the program ends'

/** A new folder for one run: runs that look for the same would delete each other's pictures. */
export const openRunFolder = (key: string): Promise<string> =>
  getHarvestDirForJob(`${key} ${Date.now()} ${randomText(8)}`)

/** Ends a run's folder: only the files at these paths stay. */
export async function closeRunFolder(folder: string, keptPaths: readonly string[]): Promise<void> {
  const kept = new Set(keptPaths.map((path) => basename(path)))
  const names = await readdir(folder).catch(() => [])
  await Promise.allSettled(
    names.filter((name) => !kept.has(name)).map((name) => rm(join(folder, name), { force: true })),
  )
}
