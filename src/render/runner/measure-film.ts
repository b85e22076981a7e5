import { getFfprobePath, runChild, shortRuns } from '../../host/index.ts'

/** What the file of a film, or of a part of one, says of itself. */
export interface FilmFacts {
  frames: number
  pictureSec: number
  /** 0 without sound. */
  soundSec: number
  /** Tells by which parameters the picture must be decoded. */
  parameters: string
}

interface ProbedStream {
  codec_type?: string
  nb_frames?: string
  start_time?: string
  duration?: string
  extradata_hash?: string
}

const TIMEOUT_MS = 20_000

/** Reads the facts of an MP4; all are 0 for a damaged one, and there are none without ffprobe. */
export async function measureFilm(path: string): Promise<FilmFacts | undefined> {
  const entries = 'stream=codec_type,nb_frames,start_time,duration,extradata_hash'
  const args = ['-v', 'error', '-show_entries', entries, '-show_data_hash', 'md5', '-of', 'json', path]
  const { outcome, code, stdout } = await shortRuns.run(() =>
    runChild(getFfprobePath(), args, { timeoutMs: TIMEOUT_MS }),
  )
  if (outcome === 'missing') return undefined
  const { streams = [] } = (code === 0 ? JSON.parse(stdout.toString()) : {}) as { streams?: ProbedStream[] }
  const stream = (type: string) => streams.find((one) => one.codec_type === type)
  const picture = stream('video')
  return {
    frames: Number(picture?.nb_frames) || 0,
    pictureSec: Number(picture?.duration) || 0,
    soundSec: Number(stream('audio')?.duration) || 0,
    parameters: picture?.extradata_hash ?? '',
  }
}
