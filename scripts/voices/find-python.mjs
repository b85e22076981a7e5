import { spawnSync } from 'node:child_process'
import { existsSync } from 'node:fs'
import { join } from 'node:path'

/* Finds a Python that the packages of the voices run on. Uses no packages: the set-up asks here, too. */

const RELEASES = ['3.11', '3.12', '3.10', '3.13']
const TEST = 'import ensurepip, sys, venv; sys.exit(not (3, 10) <= sys.version_info[:2] <= (3, 13))'

function candidates() {
  if (process.platform !== 'win32') return [...RELEASES.map((release) => [`python${release}`]), ['python3']]
  const installed = RELEASES.map((release) =>
    join(
      process.env.LOCALAPPDATA ?? '',
      'Programs',
      'Python',
      `Python${release.replace('.', '')}`,
      'python.exe',
    ),
  )
  return [
    ...RELEASES.map((release) => ['py', `-${release}`]),
    ...installed.filter(existsSync).map((path) => [path]),
  ]
}

/** The command of such a Python that can make environments, or nothing. */
export function findVoicesPython() {
  return candidates().find(([program, ...options]) => {
    const { status } = spawnSync(program, [...options, '-c', TEST], { stdio: 'ignore', timeout: 20_000 })
    return status === 0
  })
}
