import { existingMediaPath, fileInput } from '../../host/index.ts'
import { fileStamp, makeFile, onePicture, tempFile } from '../../intake/index.ts'
import {
  clamp,
  type MediaAsset,
  type MediaStretch,
  momentInFile,
  type OfferedMedium,
  roundToDecimals,
} from '../../shared/index.ts'

/*
 * What a model can look at and listen to: frames and the first seconds of sound of a clip. Whatever can't be made
 * is missing, and the script is written without it. The caller deletes all files of its list.
 */

interface VideoKeyframe {
  timestampSec: number
  label: string
  base64: string
  mimeType: 'image/jpeg'
}

interface VideoAudioClip {
  base64: string
  mimeType: 'audio/mp3' | 'audio/wav'
  durationSec: number
}

export interface VideoAnalysisBundle {
  keyframes: VideoKeyframe[]
  audio?: VideoAudioClip
  durationSec: number
}

type Clip = Pick<OfferedMedium, 'path' | 'left'> & Partial<Pick<MediaAsset, 'duration' | 'hasAudio'>>

const FRAME_TIMEOUT_MS = 12_000
const AUDIO_TIMEOUT_MS = 15_000
const UNKNOWN_LENGTH_SEC = 12
/** Frames come from this much of a clip. */
const WATCHED_SEC = 180
const MOST_FRAMES = 8
/** Eight decoders that each want all cores would hinder one another. */
const FEW_THREADS = ['-threads', '2']
const SMALLEST_WAV = 1000
const LARGEST_AUDIO = 2 * 1024 * 1024

/** Minutes and seconds, such as "01:05". */
export function formatMmSs(seconds: number): string {
  const total = Math.max(0, Math.round(seconds))
  const two = (part: number) => String(part).padStart(2, '0')
  return `${two(Math.floor(total / 60))}:${two(total % 60)}`
}

/** The moments of a clip that a model gets to see. */
export function keyframeTimes(durationSec: number): number[] {
  const fewest = durationSec <= 3 ? 2 : 4
  const count = Math.min(MOST_FRAMES, Math.max(fewest, Math.round(durationSec / 7) + 2))
  const spanSec = Math.min(durationSec, WATCHED_SEC)
  const lastSec = Math.max(0.1, durationSec - 0.15)
  return Array.from({ length: count }, (_, index) =>
    roundToDecimals(clamp(((index + 0.5) / count) * spanSec, 0.08, lastSec), 2),
  )
}

/** Frames and the opening sound of a clip. */
export async function extractVideoMultimodalAnalysisBundle(
  clip: Clip,
  tempPaths: string[],
): Promise<VideoAnalysisBundle> {
  const path = existingMediaPath(clip.path)
  const durationSec = Number(clip.duration) > 0 ? Math.max(0.5, Number(clip.duration)) : UNKNOWN_LENGTH_SEC
  if (!path) return { keyframes: [], durationSec }
  const stamp = fileStamp()
  const [audio, ...frames] = await Promise.all([
    clip.hasAudio === false
      ? undefined
      : openingSound(path, clip.left?.[0] ?? { startSec: 0, endSec: durationSec }, stamp, tempPaths),
    ...keyframeTimes(durationSec).map(async (timestampSec, index): Promise<VideoKeyframe | undefined> => {
      const file = tempFile(`lm_vframe_${stamp}_${index}.jpg`, tempPaths)
      const base64 = await makeFile(
        [
          '-y',
          '-ss',
          momentInFile(clip, timestampSec).toFixed(2),
          ...FEW_THREADS,
          ...fileInput(path),
          ...onePicture(640, 5),
          file,
        ],
        FRAME_TIMEOUT_MS,
        file,
      )
      const label = `[${formatMmSs(timestampSec)} / ${durationSec.toFixed(1)}s]`
      return base64 === undefined ? undefined : { timestampSec, label, base64, mimeType: 'image/jpeg' }
    }),
  ])
  const keyframes = frames.filter((frame) => frame !== undefined)
  return { keyframes, ...(audio ? { audio } : {}), durationSec }
}

async function openingSound(
  path: string,
  { startSec, endSec }: MediaStretch,
  stamp: string,
  tempPaths: string[],
): Promise<VideoAudioClip | undefined> {
  const durationSec = endSec - startSec
  const record = async (seconds: number, extension: string, format: string[], smallest?: number) => {
    const file = tempFile(`lm_vaudio_${stamp}.${extension}`, tempPaths)
    const start = startSec > 0 ? ['-ss', startSec.toFixed(2)] : []
    const input = [
      '-y',
      ...start,
      ...fileInput(path),
      '-vn',
      '-t',
      seconds.toFixed(2),
      '-ac',
      '1',
      '-ar',
      '16000',
    ]
    return makeFile([...input, ...format, file], AUDIO_TIMEOUT_MS, file, smallest, LARGEST_AUDIO)
  }
  const mp3Sec = Math.min(durationSec, 32)
  const mp3 = await record(mp3Sec, 'mp3', ['-b:a', '48k'])
  if (mp3) return { base64: mp3, mimeType: 'audio/mp3', durationSec: mp3Sec }
  // Some builds of ffmpeg can't write MP3.
  const wavSec = Math.min(durationSec, 28)
  const wav = await record(wavSec, 'wav', ['-c:a', 'pcm_s16le', '-f', 'wav'], SMALLEST_WAV)
  return wav ? { base64: wav, mimeType: 'audio/wav', durationSec: wavSec } : undefined
}
