import { spawnSync } from 'node:child_process'
import { existsSync } from 'node:fs'
import { join } from 'node:path'

/* Finds the Pythons that the packages of the voices run on. Uses no packages: the set-up asks here, too. */

/** Releases behind "3." that the natural voices run on, the best first. */
const RELEASES = [11, 12, 10, 13]
/** Says its release, and fails where it can't make environments. */
const TEST = 'import sys; print(sys.version_info[1], flush=True); import ensurepip, venv'

function candidates() {
  if (process.platform !== 'win32')
    return [...RELEASES.map((release) => [`python3.${release}`]), ['python3'], ['python3.14']]
  const local = process.env.LOCALAPPDATA ?? ''
  const installed = [
    ...RELEASES.map((release) => join(local, 'Programs', 'Python', `Python3${release}`, 'python.exe')),
    ...RELEASES.map((release) => join(local, 'Python', 'bin', `python3.${release}.exe`)),
    join(local, 'Python', 'bin', 'python.exe'),
  ]
  return [
    ...RELEASES.map((release) => ['py', `-3.${release}`]),
    ...installed.filter(existsSync).map((path) => [path]),
    ['py', '-3'],
  ]
}

/** Every Python 3 of this computer, the best first: its command, its release, and whether it makes environments. */
export function findPythons() {
  return candidates().flatMap((command) => {
    const [program, ...options] = command
    const { status, stdout } = spawnSync(program, [...options, '-c', TEST], {
      encoding: 'utf8',
      stdio: ['ignore', 'pipe', 'ignore'],
      timeout: 20_000,
    })
    const release = Number.parseInt(stdout, 10)
    return release ? [{ command, release, makesEnvironments: status === 0 }] : []
  })
}

/** Whether the natural voices run on a release. */
export const suitsVoices = (release) => RELEASES.includes(release)

/** Whether the natural voices can be installed with one of the Pythons here. */
export const hasVoicesPython = () =>
  findPythons().some(({ release, makesEnvironments }) => makesEnvironments && suitsVoices(release))
