import { createHash } from 'node:crypto'
import { copyFileSync, mkdirSync, statSync } from 'node:fs'
import { basename, extname, join } from 'node:path'
import { APP_SLUG } from '../places/names.ts'
import { type HostSystem, thisSystem } from '../places/system.ts'

/*
 * ffmpeg's filters can't read every path. A file whose path has other letters than plain English ones, or an
 * apostrophe, is copied to a folder with a plain path and used from there.
 */

export const NON_ASCII_OR_APOSTROPHE_RE = /[^\x20-\x7e]|'/
const STAGE = `${APP_SLUG}-stage`

/** Folders in which a plain path is to be had, the best first. */
function stageRoots({ platform, env, home, temp, path }: HostSystem): string[] {
  // Users of one computer share some of these, and nobody can write into another's folder.
  const own = `${STAGE}-${process.getuid?.()}`
  const roots =
    platform === 'win32'
      ? [
          env.PROGRAMDATA && path.join(env.PROGRAMDATA, APP_SLUG),
          path.join('C:\\Users\\Public', STAGE),
          path.join(temp, STAGE),
        ]
      : [path.join(temp, own), path.join(home, '.cache', STAGE), path.join('/var/tmp', own)]
  return roots.filter((root): root is string => !!root && !NON_ASCII_OR_APOSTROPHE_RE.test(root))
}

function makeFolder(folder: string): boolean {
  try {
    mkdirSync(folder, { recursive: true, mode: 0o700 })
    return true
  } catch {
    return false
  }
}

/** A folder of this name with a plain path; its caller notices when it could not be made. */
export function getAsciiSafeStageDir(folderName: string): string {
  const name = folderName.replace(/[^\w-]/g, '_') || 'files'
  const system = thisSystem()
  const folders = stageRoots(system).map((root) => join(root, name))
  return folders.find(makeFolder) ?? join(system.temp, STAGE, name)
}

/** The file itself when ffmpeg's filters can read its path, otherwise a copy with a plain one. */
export function stageAsciiSafeFile(filePath: string, folderName = 'fonts_ascii'): string {
  if (!NON_ASCII_OR_APOSTROPHE_RE.test(filePath)) return filePath
  try {
    const source = statSync(filePath)
    const extension = extname(filePath).replace(/[^A-Za-z0-9.]/g, '')
    const stem = basename(filePath, extname(filePath))
      .replace(/[^\w-]/g, '_')
      .slice(0, 32)
    const digest = createHash('sha256').update(filePath).digest('hex').slice(0, 10)
    const target = join(
      getAsciiSafeStageDir(folderName),
      `${stem || 'file'}_${digest}${extension.length > 1 ? extension : '.bin'}`,
    )
    const copy = statSync(target, { throwIfNoEntry: false })
    if (copy?.size !== source.size || copy.mtimeMs < source.mtimeMs) copyFileSync(filePath, target)
    return target
  } catch {
    // The given path is the best that is left.
    return filePath
  }
}
