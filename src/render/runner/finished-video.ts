import { open, stat } from 'node:fs/promises'
import { dirname } from 'node:path'
import { probeMediaFile, renameWithRetry, writeFileAtomic } from '../../host/index.ts'
import { roundToDecimals } from '../../shared/index.ts'
import { explainWriteError } from '../write-errors.ts'
import { measureFilm } from './measure-film.ts'

const SMALLEST_VIDEO_BYTES = 10_000
/** What picture or sound may be too short by. */
const MISSING_SEC = 0.5
const DAMAGED = 'File MP4 bị thiếu hoặc hỏng. Hãy xuất lại.'

/** Gives a finished video its name, after a look at it. */
export async function publish(partPath: string, outputPath: string, expectedSec: number): Promise<void> {
  const size = await stat(partPath).then(
    (file) => file.size,
    () => 0,
  )
  const facts = await measureFilm(partPath)
  const isShort = facts && Math.min(facts.pictureSec, facts.soundSec) < expectedSec - MISSING_SEC
  if (size < SMALLEST_VIDEO_BYTES || isShort) throw new Error(DAMAGED)
  // Some drives can't tell, and a virus scanner may hold the file; the video is whole all the same.
  await reachDisk(partPath).catch(() => undefined)
  await renameWithRetry(partPath, outputPath).catch((error) => {
    throw explainWriteError(error, 'video', dirname(outputPath))
  })
}

/** Waits until the disk has the whole file: after a power cut a finished video would be an empty one. */
async function reachDisk(path: string): Promise<void> {
  const file = await open(path, 'r+')
  await file.sync().finally(() => file.close())
}

/** The length of a finished video as its file says. */
export async function lengthOf(path: string, expectedSec: number): Promise<number> {
  const measuredSec = await probeMediaFile(path).then(
    ({ duration }) => duration,
    () => 0,
  )
  return roundToDecimals(measuredSec > 0 ? measuredSec : expectedSec, 2)
}

/** Writes the subtitles beside the video; a video without them is still a video. */
export async function writeSidecar(videoPath: string, srtContent: string): Promise<string | undefined> {
  const path = videoPath.replace(/\.mp4$/i, '.srt')
  return writeFileAtomic(path, srtContent).then(
    () => path,
    () => undefined,
  )
}
