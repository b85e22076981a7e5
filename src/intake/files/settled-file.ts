import { randomBytes } from 'node:crypto'
import { open, readdir, rm, stat } from 'node:fs/promises'
import { join } from 'node:path'
import { fileSize, renameWithRetry } from '../../host/index.ts'

/*
 * Projects use the files of earlier harvests, and the same address gives the same names. So a download is
 * written, converted and checked under a name of its own, and takes its place only when it is good.
 */

const COMPARED_BYTES = 1024 * 1024
const DRAFT = 'draft-'
/** No download takes longer. */
const STALE_AFTER_MS = 10 * 60_000

/** A free name for a file that is not finished; programs tell its kind by the ending. */
export const draftPath = (folder: string, extension: string) =>
  join(folder, `${DRAFT}${randomBytes(6).toString('hex')}${extension}`)

/** Removes what a program that ended in the middle of a download has left in a folder. */
export async function removeStaleDrafts(folder: string): Promise<void> {
  for (const name of await readdir(folder)) {
    if (!name.startsWith(DRAFT)) continue
    const path = join(folder, name)
    const status = await stat(path).catch(() => undefined)
    if (status && Date.now() - status.mtimeMs > STALE_AFTER_MS) await rm(path, { force: true })
  }
}

async function haveSameBytes(one: string, other: string): Promise<boolean> {
  const files = [await open(one), await open(other)] as const
  const chunks = files.map(() => Buffer.alloc(COMPARED_BYTES)) as [Buffer, Buffer]
  try {
    for (;;) {
      const [first, second] = await Promise.all([
        files[0].read(chunks[0], 0, COMPARED_BYTES, null),
        files[1].read(chunks[1], 0, COMPARED_BYTES, null),
      ])
      const isSame =
        first.bytesRead === second.bytesRead &&
        chunks[0].subarray(0, first.bytesRead).equals(chunks[1].subarray(0, second.bytesRead))
      if (!isSame || first.bytesRead === 0) return isSame
    }
  } finally {
    await Promise.all(files.map((file) => file.close()))
  }
}

/** Moves a finished file into place. An old file with the same bytes, or one in use, stays as it is. */
export async function settleFile(draft: string, place: string): Promise<string> {
  const isKnown = fileSize(place) === fileSize(draft) && (await haveSameBytes(draft, place))
  if (!isKnown)
    try {
      await renameWithRetry(draft, place)
      return place
    } catch (error) {
      if (fileSize(place) < 0) throw error
    }
  await rm(draft, { force: true })
  return place
}
