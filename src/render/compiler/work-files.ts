import { copyFileSync, existsSync, linkSync, readlinkSync, rmSync, symlinkSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { extname, isAbsolute, join, relative, sep } from 'node:path'
import { inferMediaKind, randomText } from '../../host/index.ts'

/** A job id as part of a file name. */
export function safeFileId(jobId: string): string {
  return jobId.replace(/[^A-Za-z0-9_-]/g, '_').slice(0, 80)
}

/**
 * The files of one compile and the names under which ffmpeg finds them. With a work folder, in which ffmpeg
 * then runs, they are short: a hundred scenes with full paths would break the limit of a Windows command line.
 */
export class WorkFiles {
  /** What the compiler wrote and the caller deletes after the run. */
  readonly temporary: string[] = []
  readonly #workDir: string | undefined
  readonly #job: string
  readonly #names = new Map<string, string>()
  readonly #existing = new Map<string, boolean>()

  constructor(jobId: string, workDir: string | undefined) {
    this.#workDir = workDir
    this.#job = safeFileId(jobId)
  }

  exists(path: string | undefined | null): path is string {
    if (!path) return false
    const known = this.#existing.get(path)
    if (known !== undefined) return known
    const found = existsSync(path)
    this.#existing.set(path, found)
    return found
  }

  /** The path of a new file that lasts for one run of ffmpeg. */
  newFile(name: string, extension: string): string {
    const file = join(this.#workDir ?? tmpdir(), `${name}_${this.#uniqueName()}${extension}`)
    this.temporary.push(file)
    return file
  }

  /** The path of a file that every attempt of this export can use; without a work folder it is a new one. */
  lastingFile(name: string, extension: string): string {
    return this.#workDir ? join(this.#workDir, `${name}${extension}`) : this.newFile(name, extension)
  }

  /** How ffmpeg gets an existing file. */
  nameOf(path: string): string {
    const known = this.#names.get(path)
    if (known !== undefined) return known
    const name = this.#insideWorkDir(path) ?? this.#linked(path) ?? path
    this.#names.set(path, name)
    return name
  }

  #uniqueName(): string {
    return `${this.#job}_${Date.now()}_${randomText(5)}`
  }

  #insideWorkDir(path: string): string | undefined {
    if (!this.#workDir) return undefined
    const inside = relative(this.#workDir, path)
    const isInside = inside !== '' && !isAbsolute(inside) && inside.split(sep)[0] !== '..'
    return isInside && !inside.includes('%') ? inside.split(sep).join('/') : undefined
  }

  #linked(path: string): string | undefined {
    // ffmpeg reads a "%" in the name of a picture as the pattern of a numbered series.
    if (!this.#workDir && !path.includes('%')) return undefined
    const extension = extname(path).replace(/[^A-Za-z0-9.]/g, '')
    const name = `m${this.#names.size}${extension}`
    if (this.#workDir) return putUnderName(path, join(this.#workDir, name)) ? name : undefined
    const place = join(tmpdir(), `lumetra_${this.#uniqueName()}_${name}`)
    if (!putUnderName(path, place)) return undefined
    this.temporary.push(place)
    return place
  }
}

/** Gives a file another name; a link is not to be had on another drive of Windows. */
function putUnderName(path: string, place: string): boolean {
  if (link(path, place)) return true
  if (!path.includes('%') || inferMediaKind(path) !== 'image') return false
  try {
    copyFileSync(path, place)
    return true
  } catch {
    return false
  }
}

/** Links a file; answers false where the file system or the rights don't allow it. */
function link(target: string, place: string): boolean {
  try {
    if (isLinkTo(target, place)) return true
    rmSync(place, { force: true })
    // Symbolic links need special rights on Windows, hard links don't.
    if (process.platform === 'win32') linkSync(target, place)
    else symlinkSync(target, place)
    return true
  } catch {
    return false
  }
}

function isLinkTo(target: string, place: string): boolean {
  try {
    return readlinkSync(place) === target
  } catch {
    return false
  }
}
