import { realpath } from 'node:fs'
import { readFile, stat } from 'node:fs/promises'
import { extname } from 'node:path'
import { promisify } from 'node:util'
import { sanitizeLocalMediaPath } from '../../host/index.ts'

const MAX_BYTES = 24 * 1024 * 1024
const TYPES: Readonly<Record<string, string>> = {
  '.png': 'image/png',
  '.jpg': 'image/jpeg',
  '.jpeg': 'image/jpeg',
  '.webp': 'image/webp',
  '.gif': 'image/gif',
}

/** Leaves a network drive its letter; that of "node:fs/promises" names the server behind it. */
const realPathOf = promisify(realpath)

/** A local picture as a data address, or nothing when it can't be used. */
export async function readImageDataUrl(path: unknown): Promise<string | null> {
  try {
    const clean = sanitizeLocalMediaPath(path)
    const real = clean && sanitizeLocalMediaPath(await realPathOf(clean))
    const type = real && TYPES[extname(real).toLowerCase()]
    if (!real || !type) return null
    const info = await stat(real)
    if (!info.isFile() || info.size > MAX_BYTES) return null
    return `data:${type};base64,${(await readFile(real)).toString('base64')}`
  } catch {
    // A picture that is gone shows as an empty place in the studio.
    return null
  }
}
