import { delimiter, join } from 'node:path'
import { isFile } from '../places/system.ts'

/** The files that the system would run by this name, the first one first; further folders come after its own. */
export function onSearchPath(name: string, moreFolders: readonly string[] = []): string[] {
  const file = process.platform === 'win32' ? `${name}.exe` : name
  const folders = [...(process.env.PATH ?? '').split(delimiter), ...moreFolders]
  return folders
    .filter((folder) => folder !== '')
    .map((folder) => join(folder, file))
    .filter(isFile)
}
