import { existsSync, mkdirSync, rmSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { runChild } from '../../src/host/index.ts'
import { FullDiskError } from './disk-room.ts'
import { findVoicesPython } from './find-python.mjs'
import { SetupError, say, TEXTS } from './texts.ts'

/** Stands in the environments that this command has made; others belong to somebody else. */
const OUR_MARK = 'made-by-lumetra.txt'
const NETWORK_TROUBLE =
  /NewConnectionError|ConnectTimeout|ReadTimeout|name resolution|Connection(?: was)? (?:broken|reset|aborted|refused)|ProxyError|Network is unreachable|IncompleteRead|getaddrinfo/i
/** Of these the user is told, because they take a while. */
const LARGE_DOWNLOAD = /^\s*Downloading (\S+?)-\d\S* \((\d+(?:\.\d+)? [MG]B)\)/gm
const FULL_DISK = /No space left on device|ENOSPC|not enough space on the disk/i

/** A Python environment of its own for one engine's packages. */
export class PythonEnvironment {
  readonly folder: string
  readonly python: string

  constructor(folder: string) {
    this.folder = folder
    this.python = join(
      folder,
      ...(process.platform === 'win32' ? ['Scripts', 'python.exe'] : ['bin', 'python3']),
    )
  }

  /** Makes the environment if it isn't there; one that somebody else made stays untouched. */
  async prepare(): Promise<void> {
    const mark = join(this.folder, OUR_MARK)
    if (existsSync(this.folder) && !existsSync(mark)) throw new SetupError(TEXTS.otherPython(this.folder))
    if (await this.#works()) return
    const base = findVoicesPython()
    if (!base) throw new SetupError(TEXTS.noPython)
    rmSync(this.folder, { recursive: true, force: true })
    mkdirSync(this.folder, { recursive: true })
    // Before anything else: an environment that is broken off here is still ours.
    writeFileSync(mark, 'npm run voices\n')
    const [program, ...options] = base
    const made = await runChild(program, [...options, '-m', 'venv', this.folder])
    if (made.code !== 0) throw new Error(`no Python environment: ${made.errorTail}`)
  }

  /** Installs packages with their dependencies; says in a sentence what is in the way. */
  async install(...packages: string[]): Promise<void> {
    let output = ''
    const keep = (text: string) => {
      output = (output + text).slice(-20_000)
    }
    const options = ['--disable-pip-version-check', '--no-input', '--progress-bar', 'off']
    const { code } = await runChild(this.python, ['-m', 'pip', 'install', ...options, ...packages], {
      onStdout: (chunk) => {
        const text = chunk.toString('utf8')
        keep(text)
        for (const [, name, size] of text.matchAll(LARGE_DOWNLOAD)) say(`  ${name} (${size})`)
      },
      onStderr: keep,
    })
    if (code === 0) return
    console.error(output.slice(-2000))
    if (FULL_DISK.test(output)) throw new FullDiskError()
    throw new SetupError(NETWORK_TROUBLE.test(output) ? TEXTS.noNetwork : TEXTS.cannotSpeak)
  }

  async #works(): Promise<boolean> {
    if (!existsSync(this.python)) return false
    const { code } = await runChild(this.python, ['-m', 'pip', '--version'], { timeoutMs: 60_000 })
    return code === 0
  }
}
