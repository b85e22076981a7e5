import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { getInstallation, NoFfprobeError, probeMediaFile, randomText, withIndex } from '../../host/index.ts'
import type { MediaAsset } from '../../shared/index.ts'
import { collectMediaFilesFromPaths } from './media-scan.ts'

/** The studio takes ids that begin with "web-" or "harvest-" for pictures that it may throw away. */
const ID_PREFIX = 'local-'

/**
 * Measures the media files among these files and folders. Those that can't be read are left out; when all are
 * left out because a program is missing, the user learns which.
 */
export async function importMediaFiles(paths: unknown): Promise<MediaAsset[]> {
  const files = await collectMediaFilesFromPaths(Array.isArray(paths) ? paths : [])
  const copies = join(getInstallation()?.appDataDir ?? tmpdir(), 'clips')
  const probed = await Promise.allSettled(
    files.map(async (file) => withIndex(await probeMediaFile(file), copies)),
  )
  const failures = probed.flatMap((result) => (result.status === 'rejected' ? [result.reason] : []))
  const missing = failures.find((reason) => reason instanceof NoFfprobeError)
  if (missing && failures.length === probed.length) throw missing
  const createdAt = Date.now()
  const endings = new Set<string>()
  return probed.flatMap((result) => {
    if (result.status === 'rejected') return []
    let ending = randomText(5)
    while (endings.has(ending)) ending = randomText(5)
    endings.add(ending)
    return [{ ...result.value, id: `${ID_PREFIX}${createdAt}-${ending}`, createdAt }]
  })
}
