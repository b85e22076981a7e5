import { rm } from 'node:fs/promises'
import { extname } from 'node:path'
import { fileInput, fileSize, getFfmpegPath, runChild, shortRuns } from '../../host/index.ts'
import { throwIfDiskFull } from '../files/disk-error.ts'

const KEPT = /\.(?:jpe?g|png)$/i
const NAMED_BY_PATTERN = /\.(?:jpe?g|png|webp)$/i
const CONVERSION_TIMEOUT_MS = 6000
const MIN_JPEG_BYTES = 512

/**
 * What makes ffmpeg read exactly this picture: without it a "%" anywhere in the path counts as a pattern of many
 * names.
 */
export function pictureInput(path: string): string[] {
  const literal = NAMED_BY_PATTERN.test(path) ? ['-f', 'image2', '-pattern_type', 'none'] : []
  return [...literal, ...fileInput(path)]
}

/** The picture as JPEG or PNG, converted beside the original when it is something else; nothing when it is broken. */
export async function normalizeImageToJpegIfNeeded(path: string): Promise<string | undefined> {
  if (KEPT.test(path)) return path
  const target = `${path.slice(0, path.length - extname(path).length)}.jpg`
  const encoding = ['-frames:v', '1', '-update', '1', '-q:v', '2', target]
  const { code, errorTail } = await shortRuns.run(() =>
    runChild(getFfmpegPath(), ['-hide_banner', '-nostdin', '-y', ...pictureInput(path), ...encoding], {
      timeoutMs: CONVERSION_TIMEOUT_MS,
    }),
  )
  const isGood = code === 0 && fileSize(target) >= MIN_JPEG_BYTES
  await rm(path, { force: true })
  if (!isGood) await rm(target, { force: true })
  throwIfDiskFull(errorTail)
  return isGood ? target : undefined
}
