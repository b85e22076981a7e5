import { closeSync, opendirSync, openSync, readdirSync, readSync, statSync } from 'node:fs'
import { join } from 'node:path'
import { type PictureHeader, readPictureHeader } from '../media/image-header.ts'
import { inferMediaKind } from '../media/media-kind.ts'
import { isWrittenText, SIGNATURE_BYTES } from '../media/written-text.ts'

/* Everything that is asked about files which may lie on a drive that doesn't answer. */

type Kind = 'file' | 'folder' | 'other'

function kindOf(info: { isFile(): boolean; isDirectory(): boolean }): Kind {
  if (info.isFile()) return 'file'
  return info.isDirectory() ? 'folder' : 'other'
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
function look(path: string): { kind: Kind; isEmpty: boolean } | null {
  try {
    const kind = kindOf(statSync(path))
    return { kind, isEmpty: kind === 'folder' && isEmptyFolder(path) }
  } catch {
    return null
  }
}

/** The entries of a folder; a link to a file counts as that file, one to a folder is not followed. */
function list(path: string): { name: string; kind: Kind }[] {
  return readdirSync(path, { withFileTypes: true }).map((entry) => {
    const isLinkedFile = entry.isSymbolicLink() && look(join(path, entry.name))?.kind === 'file'
    return { name: entry.name, kind: isLinkedFile ? 'file' : kindOf(entry) }
  })
}

/** What the first bytes of a file tell. */
export interface FileStart {
  sizeBytes: number
  changedAt: number
  /** A pipe or a device: opening it could wait for ever. */
  isFile: boolean
  isText: boolean
  /** Only of a picture. */
  picture?: PictureHeader
}

/** Reads the start of a file; throws when there is none or it may not be read. */
function readStart(path: string): FileStart {
  const info = statSync(path)
  const facts = { sizeBytes: info.size, changedAt: info.mtimeMs, isFile: info.isFile(), isText: false }
  if (!facts.isFile) return facts
  const hasHeader = inferMediaKind(path) === 'image'
  const file = openSync(path, 'r')
  try {
    const start = Buffer.alloc(SIGNATURE_BYTES)
    const isText = isWrittenText(start.subarray(0, readSync(file, start, 0, start.length, 0)))
    return { ...facts, isText, picture: hasHeader && !isText ? readPictureHeader(file) : undefined }
  } finally {
    closeSync(file)
  }
}

export const FILE_TASKS = { look, list, readStart }

export type FileTasks = typeof FILE_TASKS
