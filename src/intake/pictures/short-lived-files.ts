import { readFile, stat, writeFile } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { getFfmpegPath, randomText, runChild, shortRuns } from '../../host/index.ts'

/*
 * Pictures and sounds that are made only to be sent to a model. The caller deletes all files of its list; each
 * path enters the list before its file exists.
 */

/** An empty picture or sound is smaller. */
const SMALLEST_FILE = 400

/** A part of a file name that no other run has. */
export const fileStamp = (randomChars = 4) => `${Date.now()}_${randomText(randomChars)}`

/** A path among the system's temporary files, entered in the list of those to delete. */
export function tempFile(name: string, tempPaths: string[]): string {
  const path = join(tmpdir(), name)
  tempPaths.push(path)
  return path
}

/** ffmpeg's arguments for one JPEG; the width may be a formula. */
export const onePicture = (width: number | string, quality: number) => [
  ...['-frames:v', '1', '-vf', `scale=${width}:-2`],
  ...['-q:v', String(quality)],
]

/** The file that an ffmpeg run made, in Base64; nothing when the run failed or the file has no fitting size. */
export async function makeFile(
  args: readonly string[],
  timeoutMs: number,
  file: string,
  smallest = SMALLEST_FILE,
  largest = Infinity,
): Promise<string | undefined> {
  try {
    // ffmpeg would make a file that every user of the computer can read.
    await writeFile(file, '', { flag: 'wx', mode: 0o600 })
  } catch {
    return undefined
  }
  const result = await shortRuns.run(() => runChild(getFfmpegPath(), args, { timeoutMs }))
  if (result.outcome !== 'ended' || result.code !== 0) return undefined
  const size = await stat(file).then(
    (facts) => facts.size,
    () => 0,
  )
  if (size < smallest || size > largest) return undefined
  return readFile(file, 'base64').catch(() => undefined)
}
