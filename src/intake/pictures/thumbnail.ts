import { existingMediaPath, fileInput } from '../../host/index.ts'
import { type MediaAsset, momentInFile, type OfferedMedium } from '../../shared/index.ts'
import { pictureInput } from './picture-files.ts'
import { fileStamp, makeFile, onePicture, tempFile } from './short-lived-files.ts'

type Medium = Pick<OfferedMedium, 'path' | 'kind' | 'left'> & Partial<Pick<MediaAsset, 'duration'>>

export interface ThumbnailOptions {
  width?: number
  /** ffmpeg's scale for JPEG: 2 is the best. */
  quality?: number
  timeoutMs?: number
  /** How the temporary file's name begins. */
  name?: string
}

/** A small JPEG of a picture or clip, never larger than itself; nothing when it can't be made. The caller deletes the files of its list. */
export async function createAssetThumbnailBase64(
  asset: Medium,
  tempPaths: string[],
  { width = 360, quality = 6, timeoutMs = 6000, name = 'lm_thumb' }: ThumbnailOptions = {},
): Promise<string | undefined> {
  const path = existingMediaPath(asset.path)
  if (!path) return undefined
  const file = tempFile(`${name}_${fileStamp(5)}.jpg`, tempPaths)
  const duration = Number(asset.duration)
  // The first frame of a clip is often black.
  const seekSec = momentInFile(asset, duration > 2 ? duration * 0.3 : 0)
  const input = asset.kind === 'video' ? ['-ss', seekSec.toFixed(2), ...fileInput(path)] : pictureInput(path)
  const args = ['-hide_banner', '-y', ...input, ...onePicture(`'min(${width},iw)'`, quality), file]
  return makeFile(args, timeoutMs, file, 1)
}
