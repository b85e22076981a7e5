import { basename } from 'node:path'
import {
  NoFfprobeError,
  probeMediaFile,
  randomText,
  SilentDriveError,
  UnusableFileError,
  withIndex,
} from '../../host/index.ts'
import type { MediaAsset, RefusalReason, RefusedFile } from '../../shared/index.ts'
import { collectMediaFilesFromPaths } from './media-scan.ts'

/** The studio takes ids that begin with "web-" or "harvest-" for pictures that it may throw away. */
const ID_PREFIX = 'local-'

function reasonOf(error: unknown): RefusalReason {
  if (error === undefined) return 'format'
  if (error instanceof UnusableFileError) return error.reason
  if (error instanceof SilentDriveError) return 'silentDrive'
  const { code } = error as NodeJS.ErrnoException
  return code === 'EACCES' || code === 'EPERM' ? 'forbidden' : 'damaged'
}

/**
 * Measures the media files among these files and folders. Those that can't be used are left out and told to
 * `onRefused`; when all are left out because a program is missing, the user learns which.
 */
export async function importMediaFiles(
  paths: unknown,
  onRefused: (files: RefusedFile[]) => void = () => {},
): Promise<MediaAsset[]> {
  const refused: RefusedFile[] = []
  const refuse = (path: string, error: unknown) =>
    void refused.push({ name: basename(path), reason: reasonOf(error) })
  const files = await collectMediaFilesFromPaths(Array.isArray(paths) ? paths : [], refuse)
  const probed = await Promise.allSettled(files.map(async (file) => withIndex(await probeMediaFile(file))))
  const failures = probed.flatMap((result) => (result.status === 'rejected' ? [result.reason] : []))
  const missing = failures.find((reason) => reason instanceof NoFfprobeError)
  if (missing && failures.length === probed.length) throw missing

  const createdAt = Date.now()
  const endings = new Set<string>()
  const media = probed.flatMap((result, index) => {
    if (result.status === 'rejected') {
      refuse(files[index]!, result.reason)
      return []
    }
    let ending = randomText(5)
    while (endings.has(ending)) ending = randomText(5)
    endings.add(ending)
    return [{ ...result.value, id: `${ID_PREFIX}${createdAt}-${ending}`, createdAt }]
  })
  if (refused.length > 0) onRefused(refused)
  return media
}
