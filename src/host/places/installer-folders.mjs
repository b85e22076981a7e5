import { readdirSync } from 'node:fs'
import path from 'node:path'

/*
 * Installers change the search path of terminals that open later, or of none. These are their folders, so that what was
 * just installed is found at once. The set-up asks here too, on an older Node and before any package is there.
 */

function namesIn(folder) {
  try {
    return readdirSync(folder)
  } catch {
    return [] // Nothing was installed there yet.
  }
}

/** Where winget puts programs: a folder of links, or, without the right to make links, only the packages. */
function wingetFolders(root, { join }) {
  const packages = join(root, 'Packages')
  const inPackages = namesIn(packages).flatMap((name) => {
    const folder = join(packages, name)
    if (name.startsWith('yt-dlp.yt-dlp_')) return [folder]
    return /ffmpeg/i.test(name) ? namesIn(folder).map((version) => join(folder, version, 'bin')) : []
  })
  return [join(root, 'Links'), ...inPackages]
}

/** Homebrew's usual ffmpeg can't draw text; the full one lies apart from all other programs. */
export const FULL_FFMPEG_FOLDERS = ['/opt/homebrew/opt/ffmpeg-full/bin', '/usr/local/opt/ffmpeg-full/bin']

/** The folders of programs that the search path may lack, the best first. */
export function installerFolders({ platform, env, path }) {
  if (platform === 'darwin') return ['/opt/homebrew/bin', '/usr/local/bin']
  if (platform !== 'win32') return []
  const { LOCALAPPDATA: own, PROGRAMFILES: shared } = env
  return [
    ...(own ? wingetFolders(path.join(own, 'Microsoft', 'WinGet'), path) : []),
    ...(shared ? wingetFolders(path.join(shared, 'WinGet'), path) : []),
    ...(shared ? [path.join(shared, 'eSpeak NG')] : []),
    ...(own ? [path.join(own, 'Programs', 'Python', 'Launcher')] : []),
  ]
}

/** Lets this process and all that it starts find what installers have brought since its terminal opened. */
export function completeSearchPath() {
  const known = (process.env.PATH ?? '').split(path.delimiter)
  const folders = installerFolders({ platform: process.platform, env: process.env, path })
  const missing = folders.filter((folder) => !known.includes(folder))
  if (missing.length > 0) process.env.PATH = [...known, ...missing].join(path.delimiter)
}
