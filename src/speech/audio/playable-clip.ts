import { readFile } from 'node:fs/promises'

/** A file of sound as the page plays it at once; nothing when it can't be read. */
export async function readPlayableClip(path: string, type = 'audio/mpeg'): Promise<string | undefined> {
  const bytes = await readFile(path).catch(() => undefined)
  return bytes && `data:${type};base64,${bytes.toString('base64')}`
}
