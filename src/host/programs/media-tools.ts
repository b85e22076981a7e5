import { chmodSync, statSync } from 'node:fs'
import { getSharedBinDir, getSharedModelsDir } from '../places/ecosystem-folders.ts'
import { getResourcesRoot } from '../places/install-roots.ts'
import { FULL_FFMPEG_FOLDERS, installerFolders } from '../places/installer-folders.mjs'
import { EXECUTABLES_FOLDER, SYSTEM_TOOL_FOLDERS, TOOLS_FOLDER } from '../places/names.ts'
import { type HostSystem, isFile, thisSystem } from '../places/system.ts'

/** Makes a found program executable, unless it is so for anybody already; a refusal changes nothing. */
export function ensureExecutableBit(file: string): void {
  if (process.platform === 'win32') return
  try {
    if ((statSync(file).mode & 0o111) === 0) chmodSync(file, 0o755)
  } catch {
    // A program of the system that we may not change is still the best candidate.
  }
}

/** All places where a tool may lie, the best first. */
export function mediaToolCandidates(name: string, extra: readonly string[], system: HostSystem): string[] {
  const { join } = system.path
  const windows = system.platform === 'win32'
  const file = windows ? `${name}.exe` : name
  const bin = getSharedBinDir(system)
  const models = getSharedModelsDir(system)
  const installed = [
    ...(system.platform === 'darwin' ? FULL_FFMPEG_FOLDERS : []),
    ...SYSTEM_TOOL_FOLDERS[windows ? 'windows' : 'others'],
    ...installerFolders(system),
  ]
  return [
    join(bin, file),
    join(bin, TOOLS_FOLDER, file),
    join(bin, TOOLS_FOLDER, EXECUTABLES_FOLDER, file),
    join(models, TOOLS_FOLDER, file),
    join(models, TOOLS_FOLDER, 'bin', file),
    join(models, EXECUTABLES_FOLDER, file),
    ...extra.filter((candidate) => candidate !== ''),
    ...installed.map((folder) => join(folder, file)),
  ]
}

/** The path of a tool, or its bare name, which leaves the search to the system. */
export function resolveMediaBinary(
  name: string,
  extraCandidates: readonly string[] = [],
  system = thisSystem(),
): string {
  const found = mediaToolCandidates(name, extraCandidates, system).find(isFile)
  if (found === undefined) return name
  ensureExecutableBit(found)
  return found
}

function shippedOrInstalled(name: string): string {
  const system = thisSystem()
  const file = system.platform === 'win32' ? `${name}.exe` : name
  return resolveMediaBinary(name, [system.path.join(getResourcesRoot(), file)], system)
}

/** The ffmpeg to run. */
export const getFfmpegPath = () => shippedOrInstalled('ffmpeg')
/** The ffprobe to run. */
export const getFfprobePath = () => shippedOrInstalled('ffprobe')
