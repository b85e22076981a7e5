import { mkdirSync } from 'node:fs'
import { dirname, join } from 'node:path'
import * as folders from './places/ecosystem-folders.ts'
import { discoverEcosystemComponentOnMiss } from './places/family-installs.ts'
import { ensureFastLink, removeLinkIfSymbolic } from './places/folder-links.ts'
import { cleanupStaleInstallers } from './places/stale-installers.ts'
import { killAllChildren, trackChildProcess } from './programs/child-runner.ts'
import { ensureExecutableBit, resolveMediaBinary } from './programs/media-tools.ts'
import {
  findPortablePython311Executable,
  healPoisonedPythonRuntimes,
  isValidPortablePython311Dir,
} from './programs/python-runtimes.ts'

let initialised = false

/** Makes the shared folders, and links to them beside the user's data; once in a process. */
function initializeSharedFolders(): void {
  if (initialised) return
  initialised = true
  try {
    const models = folders.getSharedModelsDir()
    const bin = folders.getSharedBinDir()
    const own = [folders.getAppLocalCacheDir(), folders.getEcosystemTempDir()]
    const links = join(folders.getEcosystemUserDataDir(), 'shared')
    for (const folder of [folders.getVaultDir(), models, bin, ...own, links])
      mkdirSync(folder, { recursive: true })
    healPoisonedPythonRuntimes(dirname(process.execPath))
    ensureFastLink(join(links, 'models'), models)
    ensureFastLink(join(links, 'bin'), bin)
  } catch (error) {
    console.error('[shared folders]', error instanceof Error ? error.message : String(error))
  }
}

/** What the programs of the maker's family share on a computer. */
export const SharedEcosystem = {
  getVaultDir: folders.getVaultDir,
  getEcosystemLocalRoot: folders.getEcosystemLocalRoot,
  getSharedModelsDir: folders.getSharedModelsDir,
  getSharedBinDir: folders.getSharedBinDir,
  getAppLocalCacheDir: folders.getAppLocalCacheDir,
  getEcosystemTempDir: folders.getEcosystemTempDir,
  getEcosystemUserDataDir: folders.getEcosystemUserDataDir,
  isValidPortablePython311Dir,
  findPortablePython311Executable,
  removeLinkIfSymbolic,
  healPoisonedPythonRuntimes,
  discoverEcosystemComponentOnMiss,
  resolveMediaBinary,
  initializeSharedFolders,
  ensureFastLink,
  ensureExecutableBit,
  trackChildProcess,
  killAllTrackedChildren: killAllChildren,
  cleanupStaleInstallers,
} as const
