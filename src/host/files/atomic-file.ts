import { randomBytes } from 'node:crypto'
import {
  closeSync,
  existsSync,
  fsyncSync,
  mkdirSync,
  openSync,
  renameSync,
  rmSync,
  writeFileSync,
} from 'node:fs'
import { mkdir, open, rename, rm } from 'node:fs/promises'
import { dirname } from 'node:path'

const RENAME_TRIES = 5

const temporaryName = (path: string) => `${path}.${randomBytes(4).toString('hex')}.tmp`

/** Moves a finished file into place; a virus scanner may hold it for a moment. */
export async function renameWithRetry(from: string, to: string): Promise<void> {
  for (let attempt = 1; ; attempt += 1) {
    try {
      return await rename(from, to)
    } catch (error) {
      const code = (error as NodeJS.ErrnoException).code ?? ''
      if (attempt >= RENAME_TRIES || !['EPERM', 'EACCES', 'EBUSY'].includes(code)) throw error
      await new Promise((resolve) => setTimeout(resolve, 60 * attempt))
    }
  }
}

/** Writes a whole file or nothing: the old content stays until the new one is safely on disk. */
export async function writeFileAtomic(
  path: string,
  data: string | Uint8Array,
  options: { mode?: number } = {},
): Promise<void> {
  await mkdir(dirname(path), { recursive: true })
  const temporary = temporaryName(path)
  try {
    const file = await open(temporary, 'wx', options.mode ?? 0o644)
    try {
      await file.writeFile(data)
      await file.sync()
    } finally {
      await file.close()
    }
    await renameWithRetry(temporary, path)
  } catch (error) {
    await rm(temporary, { force: true })
    throw error
  }
}

/** The same for small files that must be written before anything else happens. */
export function writeFileAtomicSync(path: string, data: string, options: { mode?: number } = {}): void {
  mkdirSync(dirname(path), { recursive: true })
  const temporary = temporaryName(path)
  try {
    const file = openSync(temporary, 'wx', options.mode ?? 0o644)
    try {
      writeFileSync(file, data)
      fsyncSync(file)
    } finally {
      closeSync(file)
    }
    renameSync(temporary, path)
  } catch (error) {
    rmSync(temporary, { force: true })
    throw error
  }
}

/** Keeps a damaged file under a free name that ends in ".bad", so that a new one can be written. */
export function putAsideAsBad(path: string): string {
  let aside = `${path}.bad`
  for (let number = 2; existsSync(aside); number += 1) aside = `${path}.bad-${number}`
  renameSync(path, aside)
  return aside
}
