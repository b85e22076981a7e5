import { statSync } from 'node:fs'
import { join } from 'node:path'
import { getResourcesRoot } from '../places/install-roots.ts'
import { isFile, thisSystem } from '../places/system.ts'
import { runChild } from './child-runner.ts'
import { ensureExecutableBit, mediaToolCandidates } from './media-tools.ts'
import { onSearchPath } from './search-path.ts'

/*
 * Platforms change every few weeks, and only a new yt-dlp keeps up. That of the system is often years old, so the
 * newest of all counts, wherever it lies.
 */

const NAME = 'yt-dlp'
const VERSION_LIMIT_MS = 30_000

/** Every yt-dlp of this computer, the preferred place first. */
function installedYtdlps(): string[] {
  const system = thisSystem()
  const own = join(getResourcesRoot(), process.platform === 'win32' ? `${NAME}.exe` : NAME)
  const places = mediaToolCandidates(NAME, [own], system).filter(isFile)
  return [...new Set([...places, ...onSearchPath(NAME, [join(system.home, '.local', 'bin')])])]
}

/** Whether there is a yt-dlp; starts nothing. */
export const hasYtdlp = () => installedYtdlps().length > 0

const versions = new Map<string, Promise<string>>()

/** The day of a release, such as 2026.08.19; empty for a file that does not run. Each file is asked once. */
export function ytdlpVersion(path: string): Promise<string> {
  // An update writes the file anew.
  const key = `${path}|${statSync(path, { throwIfNoEntry: false })?.mtimeMs}`
  const known = versions.get(key)
  if (known) return known
  ensureExecutableBit(path)
  const asked = runChild(path, ['--version'], { timeoutMs: VERSION_LIMIT_MS }).then(
    ({ stdout }) => /^\d{4}(?:\.\d+)+/.exec(stdout.toString().trim())?.[0] ?? '',
  )
  versions.set(key, asked)
  return asked
}

/** The newest yt-dlp of this computer, or nothing. */
export async function getYtdlpPath(): Promise<string | undefined> {
  const paths = installedYtdlps()
  const found = await Promise.all(paths.map(async (path) => ({ path, version: await ytdlpVersion(path) })))
  const running = found.filter(({ version }) => version !== '')
  // Of equals the first one stays.
  running.sort((one, other) => other.version.localeCompare(one.version, undefined, { numeric: true }))
  return running[0]?.path
}
