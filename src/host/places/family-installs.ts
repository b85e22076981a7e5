import { existsSync, readdirSync } from 'node:fs'
import { thisSystem } from './system.ts'

/*
 * Runtimes and models that another program of the family brought along. What is found here is run later, so
 * only folders are searched into which ordinary users can't write, and the user's own programs.
 */

const DRIVES = [...'DEFGHIJKLMNOPQRSTUVWXYZ', 'C']
const PROGRAM_FOLDERS = DRIVES.map((drive) => `${drive}:\\Program Files`)
/** A search asks every drive, and some are asleep; a miss is remembered this long. */
const MISS_REMEMBERED_MS = 30_000

const missedAt = new Map<string, number>()

function subfolders(folder: string): string[] {
  try {
    return readdirSync(folder, { withFileTypes: true })
      .filter((entry) => entry.isDirectory())
      .map((entry) => entry.name)
  } catch {
    return []
  }
}

/** The folder of a component inside any program of the family on a Windows computer, or null. */
export function discoverEcosystemComponentOnMiss(
  componentName: string,
  validator: (folder: string) => boolean = () => true,
  system = thisSystem(),
  programFolders: readonly string[] = PROGRAM_FOLDERS,
): string | null {
  if (system.platform !== 'win32') return null
  const missed = missedAt.get(componentName)
  if (missed !== undefined && Date.now() - missed < MISS_REMEMBERED_MS) return null
  const { join } = system.path
  const own = system.env.LOCALAPPDATA && join(system.env.LOCALAPPDATA, 'Programs')
  const candidates = [
    ...programFolders.flatMap((root) =>
      subfolders(root).flatMap((name) => [
        join(root, name, componentName),
        join(root, name, 'resources', componentName),
      ]),
    ),
    ...(own ? subfolders(own).map((name) => join(own, name, componentName)) : []),
  ]
  const found = candidates.find((folder) => existsSync(folder) && validator(folder))
  if (found) missedAt.delete(componentName)
  else missedAt.set(componentName, Date.now())
  return found ?? null
}
