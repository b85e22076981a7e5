import { opendirSync, statSync } from 'node:fs'

/** What lies at a path. */
export interface FileLook {
  kind: 'file' | 'folder' | 'other'
  sizeBytes: number
  changedAt: number
  /** A folder without anything in it. */
  isEmpty: boolean
}

function isEmptyFolder(path: string): boolean {
  const folder = opendirSync(path)
  try {
    return folder.readSync() === null
  } finally {
    folder.closeSync()
  }
}

/** What lies at a path; null when nothing is to be found there. */
function look(path: string): FileLook | null {
  try {
    const info = statSync(path)
    const kind = info.isFile() ? 'file' : info.isDirectory() ? 'folder' : 'other'
    const isEmpty = kind === 'folder' && isEmptyFolder(path)
    return { kind, sizeBytes: info.size, changedAt: info.mtimeMs, isEmpty }
  } catch {
    return null
  }
}

/** Everything that is asked about files which may lie on a drive that doesn't answer. */
export const FILE_TASKS = { look }

export type FileTasks = typeof FILE_TASKS
