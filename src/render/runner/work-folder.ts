import { existsSync, statfsSync } from 'node:fs'
import { mkdir, writeFile } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { getEcosystemUserDataDir, randomText } from '../../host/index.ts'
import { safeFileId } from '../compiler/work-files.ts'

/** What Linux answers as the type of a file system that lies in memory. */
const MEMORY_FILE_SYSTEM = 0x01021994
const LINUX_DISK_TMP = '/var/tmp'

/** Where the large files of an export may lie for a while: on a disk, never in memory. */
export function temporaryDiskFolder(): string {
  const folder = tmpdir()
  const isInMemory = process.platform === 'linux' && statfsSync(folder).type === MEMORY_FILE_SYSTEM
  return isInMemory && existsSync(LINUX_DISK_TMP) ? LINUX_DISK_TMP : folder
}

/** Who made a work folder, for those who tidy up after a crash. */
export interface WorkFolderOwner {
  processId: number
  /** When that process began; its id may have gone to another one since. Milliseconds since the epoch. */
  startedAt: number
  dataFolder: string
  /** The unfinished video beside the finished ones. */
  partPath: string
}

export const OWNER_FILE = 'owner.json'
/** How the names of all work folders begin. */
export const WORK_FOLDER = 'lumetra_export_'

/** Makes the folder of one export, with a note of whose it is. Other users of the computer can't look into it. */
export async function makeWorkFolder(jobId: string, partPath: string): Promise<string> {
  const name = `${WORK_FOLDER}${safeFileId(jobId)}_${Date.now()}_${randomText(3)}`
  const folder = join(temporaryDiskFolder(), name)
  await mkdir(folder, { recursive: true, mode: 0o700 })
  const owner: WorkFolderOwner = {
    processId: process.pid,
    startedAt: Math.round(Date.now() - process.uptime() * 1000),
    dataFolder: getEcosystemUserDataDir(),
    partPath,
  }
  await writeFile(join(folder, OWNER_FILE), JSON.stringify(owner))
  return folder
}
