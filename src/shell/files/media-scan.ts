import type { Dirent } from 'node:fs'
import { readdir, stat } from 'node:fs/promises'
import { join } from 'node:path'
import { sanitizeLocalMediaPath } from '../../host/index.ts'

const MEDIA_EXT_REGEX =
  /\.(?:mp4|mov|mkv|avi|webm|flv|wmv|m4v|ts|mpeg|mpg|png|jpg|jpeg|webp|gif|mp3|wav|m4a|aac|ogg|flac|opus)$/i
/** Folders of the system and of other programs, in lower case. */
const IGNORED_DIRS = new Set(['system volume information', '$recycle.bin', '__macosx', 'node_modules'])
/** The chosen folder itself has depth 0. */
const MAX_DEPTH = 6

const byName = new Intl.Collator('vi', { numeric: true })

async function isFile(folder: string, entry: Dirent): Promise<boolean> {
  if (!entry.isSymbolicLink()) return entry.isFile()
  const info = await stat(join(folder, entry.name)).catch(() => undefined)
  return info?.isFile() ?? false
}

/** The media files among these files and in these folders, as a person would list them: a2 before a10. */
export async function collectMediaFilesFromPaths(paths: readonly unknown[]): Promise<string[]> {
  const found = new Map<string, string>()
  const take = (file: string) => {
    const path = sanitizeLocalMediaPath(file)
    const key = path?.toLowerCase()
    if (path && key && MEDIA_EXT_REGEX.test(path) && !found.has(key)) found.set(key, path)
  }
  const walk = async (folder: string, depth: number): Promise<void> => {
    if (depth > MAX_DEPTH) return
    // A folder that may not be read has nothing to offer.
    const entries = await readdir(folder, { withFileTypes: true }).catch(() => [])
    const visible = entries
      .filter(({ name }) => !name.startsWith('.'))
      .sort((a, b) => byName.compare(a.name, b.name))
    for (const entry of visible) if (await isFile(folder, entry)) take(join(folder, entry.name))
    for (const entry of visible)
      if (entry.isDirectory() && !IGNORED_DIRS.has(entry.name.toLowerCase()))
        await walk(join(folder, entry.name), depth + 1)
  }
  for (const requested of paths) {
    const path = sanitizeLocalMediaPath(requested)
    const info = path && (await stat(path).catch(() => undefined))
    if (!path || !info) continue
    if (info.isDirectory()) await walk(path, 0)
    else take(path)
  }
  return [...found.values()]
}
