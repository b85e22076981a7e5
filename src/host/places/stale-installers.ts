import { readdirSync, unlinkSync } from 'node:fs'
import { getAppLocalCacheDir } from './ecosystem-folders.ts'
import { getInstallation } from './installation.ts'
import { thisSystem } from './system.ts'

const INSTALLERS = [
  /^vantorelisk\.com_lumetra.*setup.*\.exe$/i,
  /^lumetra.*_v\d+.*\.exe$/i,
  /^lumetra.*setup.*\.exe$/i,
  /^lumetra.*portable.*\.exe$/i,
  /^lumetra.*_update.*\.exe$/i,
  /^lumetra_old.*\.exe$/i,
]
/** Elsewhere this would be another program's, or the one that removes this program. */
const UNINSTALLERS = [...INSTALLERS, /^uninstall.*\.exe$/i]
const OWN_UNINSTALLER = 'uninstall lumetra.exe'

/** Deletes installers of earlier versions that were left behind on a Windows computer. */
export function cleanupStaleInstallers(installRoot?: string, system = thisSystem()): void {
  if (system.platform !== 'win32') return
  const cache = system.path.resolve(getAppLocalCacheDir(system))
  const installed = installRoot && getInstallation()?.packaged ? [system.path.resolve(installRoot)] : []
  for (const folder of new Set([cache, ...installed])) {
    const patterns = folder === cache ? UNINSTALLERS : INSTALLERS
    try {
      for (const name of readdirSync(folder)) {
        if (name.toLowerCase() === OWN_UNINSTALLER || !patterns.some((pattern) => pattern.test(name)))
          continue
        deleteQuietly(system.path.join(folder, name))
      }
    } catch {
      // No such folder, or not ours to read: nothing to clean.
    }
  }
}

function deleteQuietly(file: string): void {
  try {
    unlinkSync(file)
  } catch {
    // Still in use; the next start tries again.
  }
}
