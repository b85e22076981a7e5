import { readdir, readFile, rm } from 'node:fs/promises'
import { join } from 'node:path'
import { getEcosystemUserDataDir, isStillRunning, waitForDrives } from '../../host/index.ts'
import { OWNER_FILE, temporaryDiskFolder, WORK_FOLDER, type WorkFolderOwner } from './work-folder.ts'

async function ownerOf(folder: string): Promise<WorkFolderOwner | undefined> {
  try {
    return JSON.parse(await readFile(join(folder, OWNER_FILE), 'utf8'))
  } catch {
    return undefined // Somebody is just making or removing it.
  }
}

/**
 * Removes the work folders and unfinished videos of exports that ended with their program. Those of other studios,
 * and of a living one, stay.
 */
export async function removeLeftExports(): Promise<void> {
  const place = temporaryDiskFolder()
  for (const name of await readdir(place)) {
    if (!name.startsWith(WORK_FOLDER)) continue
    const folder = join(place, name)
    const owner = await ownerOf(folder)
    if (owner?.dataFolder !== getEcosystemUserDataDir()) continue
    if (await isStillRunning(owner.processId, owner.startedAt)) continue
    try {
      await waitForDrives(owner.partPath)
      await rm(owner.partPath, { force: true })
      await rm(folder, { recursive: true, force: true })
    } catch (error) {
      console.error('[lumetra] left-over export:', error instanceof Error ? error.message : error)
    }
  }
}
