import { existsSync } from 'node:fs'
import { resolve } from 'node:path'
import { getInstallation } from './installation.ts'
import { APP_SLUG, EXPORT_FOLDER, MAKER_FOLDER, SHARED_BIN_FOLDER, SHARED_MODELS_FOLDER } from './names.ts'
import { type HostSystem, pathRules, thisSystem } from './system.ts'

/*
 * The folders of this user on this computer. The programs of the maker's family share some of them: a vault,
 * a model hub and a folder of executables. Nothing here creates a folder.
 * `LUMETRA_USER_DATA` moves everything into one folder, for tests and for a second, separate studio.
 */

function movedTo(system: HostSystem): string | undefined {
  const folder = system.env.LUMETRA_USER_DATA?.trim()
  return folder ? resolve(folder) : undefined
}

/** Where programs keep data of this user when no variable says otherwise. */
function dataHome(system: HostSystem, windowsFolder: 'Local' | 'Roaming'): string {
  const { join } = pathRules(system)
  if (system.platform === 'darwin') return join(system.home, 'Library', 'Application Support')
  if (system.platform === 'win32') return join(system.home, 'AppData', windowsFolder)
  return system.env.XDG_DATA_HOME || join(system.home, '.local', 'share')
}

/** The folder for things that all programs of the family keep for this user. */
export function getVaultDir(system = thisSystem()): string {
  const { join } = pathRules(system)
  const named = system.platform === 'darwin' ? undefined : getInstallation()?.appDataDir || system.env.APPDATA
  return join(named || movedTo(system) || dataHome(system, 'Roaming'), MAKER_FOLDER)
}

/** The local root of the family: shared models, shared executables, caches. */
export function getEcosystemLocalRoot(system = thisSystem()): string {
  const { join } = pathRules(system)
  const named = system.platform === 'darwin' ? undefined : system.env.LOCALAPPDATA
  return join(named || movedTo(system) || dataHome(system, 'Local'), MAKER_FOLDER)
}

/** The folder of speech models and runtimes that the family shares. */
export function getSharedModelsDir(system = thisSystem()): string {
  const named = system.env.VANTORELISK_SHARED_MODELS?.trim()
  if (named && existsSync(named)) return named
  return pathRules(system).join(getEcosystemLocalRoot(system), SHARED_MODELS_FOLDER)
}

/** The folder of executables that the family shares. */
export function getSharedBinDir(system = thisSystem()): string {
  return pathRules(system).join(getEcosystemLocalRoot(system), SHARED_BIN_FOLDER)
}

/** This program's own cache. */
export function getAppLocalCacheDir(system = thisSystem()): string {
  return pathRules(system).join(getEcosystemLocalRoot(system), APP_SLUG)
}

/** This program's folder for temporary files. */
export function getEcosystemTempDir(system = thisSystem()): string {
  const { join } = pathRules(system)
  const named = system.env.TMPDIR || system.env.TEMP || system.env.TMP
  const moved = movedTo(system)
  return join(moved && !named ? join(moved, 'tmp') : system.temp, `${MAKER_FOLDER}_${APP_SLUG}`)
}

/** The folder of settings, keys and voices, as the running shell says; without one, the cache. */
export function getEcosystemUserDataDir(system = thisSystem()): string {
  return getInstallation()?.userDataDir || getAppLocalCacheDir(system)
}

/** Where the shell keeps settings, keys, voices and the session of this user. */
export function standardUserDataDir(system = thisSystem()): string {
  const { join } = pathRules(system)
  const moved = movedTo(system)
  if (moved) return moved
  if (system.platform === 'win32')
    return join(system.env.APPDATA || join(system.home, 'AppData', 'Roaming'), APP_SLUG)
  if (system.platform === 'darwin') return join(system.home, 'Library', 'Application Support', APP_SLUG)
  return join(system.env.XDG_CONFIG_HOME || join(system.home, '.config'), APP_SLUG)
}

/** Where finished videos and scripts go until the user chooses a folder. */
export function standardOutputDir(system = thisSystem()): string {
  const { join } = pathRules(system)
  const moved = movedTo(system)
  return moved ? join(moved, EXPORT_FOLDER) : join(system.home, 'Desktop', EXPORT_FOLDER)
}
