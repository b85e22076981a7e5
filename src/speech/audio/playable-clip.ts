import { readFile } from 'node:fs/promises'
import { extname } from 'node:path'
import { fileSize } from '../../host/index.ts'
import type { AuditionResult } from '../../shared/index.ts'

/** A file of sound as the page plays it at once; nothing when it can't be read. */
export async function readPlayableClip(path: string): Promise<string | undefined> {
  const type = extname(path).toLowerCase() === '.wav' ? 'audio/wav' : 'audio/mpeg'
  const bytes = await readFile(path).catch(() => undefined)
  return bytes && `data:${type};base64,${bytes.toString('base64')}`
}

/** The answer that holds a file: itself when it is small enough to travel along, else its path alone. */
export async function playableFile(
  audioPath: string,
  largestInline: number,
): Promise<Pick<AuditionResult, 'ok' | 'audioPath' | 'dataUrl'>> {
  const size = fileSize(audioPath)
  const dataUrl = size > 0 && size <= largestInline ? await readPlayableClip(audioPath) : undefined
  return { ok: true, audioPath, ...(dataUrl && { dataUrl }) }
}
