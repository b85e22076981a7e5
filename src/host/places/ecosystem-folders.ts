import { existsSync } from 'node:fs'
import { getInstallation } from './installation.ts'
import { APP_SLUG, EXPORT_FOLDER, MAKER_FOLDER, SHARED_BIN_FOLDER, SHARED_MODELS_FOLDER } from './names.ts'
import { firstExisting, type HostSystem, thisSystem } from './system.ts'

/*
 * The folders of this user on this computer. The programs of the maker's family share some of them: a vault,
 * a model hub and a folder of executables. Nothing here creates a folder.
 * `LUMETRA_USER_DATA` moves everything into one folder, for tests and for a second, separate studio.
 */

function movedTo(system: HostSystem): string | undefined {
  const folder = system.env.LUMETRA_USER_DATA?.trim()
  return folder ? system.path.resolve(folder) : undefined
}

/** Where programs keep data of this user when no variable says otherwise. */
function dataHome({ platform, env, home, path }: HostSystem, windowsFolder: 'Local' | 'Roaming'): string {
  if (platform === 'darwin') return path.join(home, 'Library', 'Application Support')
  if (platform === 'win32') return path.join(home, 'AppData', windowsFolder)
  return env.XDG_DATA_HOME || path.join(home, '.local', 'share')
}

/** The folder for things that all programs of the family keep for this user. */
export function getVaultDir(system = thisSystem()): string {
  const named = system.platform === 'darwin' ? undefined : system.env.APPDATA
  return system.path.join(named || movedTo(system) || dataHome(system, 'Roaming'), MAKER_FOLDER)
}

/** The local root of the family: shared models, shared executables, caches. */
export function getEcosystemLocalRoot(system = thisSystem()): string {
  const named = system.platform === 'darwin' ? undefined : system.env.LOCALAPPDATA
  return system.path.join(named || movedTo(system) || dataHome(system, 'Local'), MAKER_FOLDER)
}

/** The folder of speech models and runtimes that the family shares. */
export function getSharedModelsDir(system = thisSystem()): string {
  const named = system.env.VANTORELISK_SHARED_MODELS?.trim()
  if (named && existsSync(named)) return named
  return system.path.join(getEcosystemLocalRoot(system), SHARED_MODELS_FOLDER)
}

/** The shared folder of models when it is there. */
export function resolveSharedEcosystemHubRoot(system = thisSystem()): string | null {
  return firstExisting([system.env.VANTORELISK_SHARED_MODELS, getSharedModelsDir(system)]) ?? null
}

/** The folder of executables that the family shares. */
export function getSharedBinDir(system = thisSystem()): string {
  return system.path.join(getEcosystemLocalRoot(system), SHARED_BIN_FOLDER)
}

/** This program's own cache. */
export function getAppLocalCacheDir(system = thisSystem()): string {
  return system.path.join(getEcosystemLocalRoot(system), APP_SLUG)
}

/** This program's folder for temporary files. */
export function getEcosystemTempDir(system = thisSystem()): string {
  const named = system.env.TMPDIR || system.env.TEMP || system.env.TMP
  const moved = movedTo(system)
  const folder = moved && !named ? system.path.join(moved, 'tmp') : system.temp
  return system.path.join(folder, `${MAKER_FOLDER}_${APP_SLUG}`)
}

/** The folder of settings, keys and voices, as the running shell says; without one, the cache. */
export function getEcosystemUserDataDir(system = thisSystem()): string {
  return getInstallation()?.userDataDir || getAppLocalCacheDir(system)
}

/** Where finished videos and scripts go until the user chooses a folder. */
export function standardOutputDir(system = thisSystem()): string {
  const folder = movedTo(system) ?? getInstallation()?.desktopDir ?? system.path.join(system.home, 'Desktop')
  return system.path.join(folder, EXPORT_FOLDER)
}
