import { randomBytes } from 'node:crypto'
import { closeSync, existsSync, fsyncSync, mkdirSync, openSync, rmSync, writeFileSync } from 'node:fs'
import { mkdir, open, rename, rm } from 'node:fs/promises'
import { dirname } from 'node:path'
import { isHeld, renameHeldSync } from './held-files.mjs'

/** On Windows a virus scanner, or a program that is just ending, keeps a file where it is for seconds. */
const HELD_MS = process.platform === 'win32' ? 10_000 : 600
const RETRY_MS = 60

const temporaryName = (path: string) => `${path}.${randomBytes(4).toString('hex')}.tmp`

/** Moves a finished file or folder into place, as soon as no other program holds it. */
export async function renameWithRetry(from: string, to: string): Promise<void> {
  for (let waited = 0, wait = RETRY_MS; ; waited += wait, wait += RETRY_MS) {
    try {
      return await rename(from, to)
    } catch (error) {
      if (waited >= HELD_MS || !isHeld(error)) throw error
      await new Promise((resolve) => setTimeout(resolve, wait))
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
    renameHeldSync(temporary, path)
  } catch (error) {
    rmSync(temporary, { force: true })
    throw error
  }
}

/** Keeps a damaged file under a free name that ends in ".bad", so that a new one can be written. */
export function putAsideAsBad(path: string): string {
  let aside = `${path}.bad`
  for (let number = 2; existsSync(aside); number += 1) aside = `${path}.bad-${number}`
  renameHeldSync(path, aside)
  return aside
}
