import { existsSync, mkdirSync, rmSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { runChild } from '../../src/host/index.ts'
import { FullDiskError } from './disk-room.ts'
import { type FoundPython, findPythons, suitsVoices } from './find-python.mjs'
import { SetupError, say, TEXTS } from './texts.ts'

/** Stands in the environments that this command has made; others belong to somebody else. */
const OUR_MARK = 'made-by-lumetra.txt'
const NETWORK_TROUBLE =
  /NewConnectionError|ConnectTimeout|ReadTimeout|name resolution|Connection(?: was)? (?:broken|reset|aborted|refused)|ProxyError|Network is unreachable|IncompleteRead|getaddrinfo/i
/** Nothing of a package fits this computer, and building it failed. */
const NOTHING_FITS =
  /Failed (?:building|to build)|metadata-generation-failed|subprocess-exited-with-error|different python|from versions: (?!none)/i
/** Of these the user is told, because they take a while. */
const LARGE_DOWNLOAD = /^\s*Downloading (\S+?)-\d\S* \((\d+(?:\.\d+)? [MG]B)\)/gm
const FULL_DISK = /No space left on device|ENOSPC|not enough space on the disk/i

/** A Python environment of its own for one engine's packages. */
export class PythonEnvironment {
  readonly folder: string
  readonly python: string
  readonly #mark: string

  constructor(folder: string) {
    this.folder = folder
    this.#mark = join(folder, OUR_MARK)
    this.python = join(
      folder,
      ...(process.platform === 'win32' ? ['Scripts', 'python.exe'] : ['bin', 'python3']),
    )
  }

  /**
   * Makes the environment if it isn't there; one that somebody else made stays untouched. The online voices run on any
   * Python: what the others miss is answered, or thrown when there is no environment at all.
   */
  async prepare(): Promise<SetupError | undefined> {
    if (existsSync(this.folder) && !existsSync(this.#mark))
      throw new SetupError(TEXTS.otherPython(this.folder))
    if (suitsVoices(await this.#release())) return undefined
    const pythons = findPythons()
    const suiting = pythons.filter(({ release }) => suitsVoices(release))
    if (await this.#makeWithOneOf(suiting)) return undefined
    const lacksVenv = process.platform === 'linux' && suiting.length > 0
    const missing = new SetupError(lacksVenv ? TEXTS.noVenv : TEXTS.noPython)
    if ((await this.#release()) || (await this.#makeWithOneOf(pythons))) return missing
    throw missing
  }

  /** Whether one of these Pythons has made the environment. */
  async #makeWithOneOf(pythons: readonly FoundPython[]): Promise<boolean> {
    for (const { command, makesEnvironments } of pythons) {
      if (!makesEnvironments) continue
      rmSync(this.folder, { recursive: true, force: true })
      mkdirSync(this.folder, { recursive: true })
      // Before anything else: an environment that is broken off here is still ours.
      writeFileSync(this.#mark, 'npm run voices\n')
      const [program, ...options] = command
      const made = await runChild(program, [...options, '-m', 'venv', this.folder])
      if (made.code !== 0) throw new Error(`no Python environment: ${made.errorTail}`)
      // What a Python from the Microsoft Store writes lies elsewhere.
      if (existsSync(this.python)) return true
    }
    return false
  }

  /** Installs packages with their dependencies; says in a sentence what is in the way. */
  async install(...packages: string[]): Promise<void> {
    let output = ''
    const keep = (text: string) => {
      output = (output + text).slice(-20_000)
    }
    const options = ['--disable-pip-version-check', '--no-input', '--progress-bar', 'off', '--prefer-binary']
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
    if (NETWORK_TROUBLE.test(output)) throw new SetupError(TEXTS.noNetwork)
    throw new SetupError(NOTHING_FITS.test(output) ? TEXTS.cannotSpeak : TEXTS.failed)
  }

  /** What follows "3." in the release of the environment's Python; 0 when it doesn't work. */
  async #release(): Promise<number> {
    if (!existsSync(this.python)) return 0
    const { code, stdout } = await runChild(this.python, ['-m', 'pip', '--version'], { timeoutMs: 60_000 })
    return code === 0 ? Number(/\(python 3\.(\d+)/.exec(String(stdout))?.[1] ?? 0) : 0
  }
}
