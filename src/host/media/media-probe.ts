import { stat } from 'node:fs/promises'
import { basename, resolve } from 'node:path'
import type { MediaKind, MediaProbeInfo, MediaStretch } from '../../shared/index.ts'
import { runChild } from '../programs/child-runner.ts'
import { getFfprobePath } from '../programs/media-tools.ts'
import { shortRuns } from '../programs/semaphore.ts'
import { readImageDimensionsFast } from './image-header.ts'

/*
 * The facts of a media file: pictures from their header, everything else from ffprobe. Answers are remembered
 * by path, time and size, and all callers share the same frozen record.
 */

export const IMAGE_EXT_REGEX = /\.(png|jpe?g|webp|gif|bmp)$/i
export const AUDIO_EXT_REGEX = /\.(mp3|wav|m4a|aac|ogg|flac)$/i

const PROBE_TIMEOUT_MS = 10_000
const MAX_REMEMBERED = 2000
/** ffprobe calls a still picture a film of one frame, 1/25 s long. */
const STILL_PICTURE_SEC = 0.1
const NO_AUDIO = 'none'
const DEFAULTS = { fps: 30, pixFmt: 'yuv420p', bitrate: 2_500_000, sampleRate: 44_100, channels: 2 } as const

/** Only pictures can be measured until the user has installed ffprobe. */
export class NoFfprobeError extends Error {
  override name = 'NoFfprobeError'
  override message = 'Không tìm thấy ffprobe. Hãy cài ffmpeg rồi mở lại chương trình.'
}

const metadataCache = new Map<string, MediaProbeInfo>()
const underWay = new Map<string, Promise<MediaProbeInfo>>()

/** What a file seems to be by its name alone. */
export function inferMediaKind(file: string): MediaKind {
  if (IMAGE_EXT_REGEX.test(file)) return 'image'
  return AUDIO_EXT_REGEX.test(file) ? 'audio' : 'video'
}

interface ProbedStream {
  codec_type?: string
  codec_name?: string
  width?: number
  height?: number
  pix_fmt?: string
  start_time?: string
  duration?: string
  bit_rate?: string
  nb_frames?: string
  avg_frame_rate?: string
  r_frame_rate?: string
  sample_rate?: string
  channels?: number
  disposition?: { attached_pic?: number }
  tags?: { rotate?: string; DURATION?: string }
  side_data_list?: ({ rotation?: number | string } | null)[]
}

export interface ProbeOutput {
  streams?: ProbedStream[]
  format?: { start_time?: string; duration?: string; bit_rate?: string }
}

type FileFacts = Pick<MediaProbeInfo, 'path' | 'name' | 'sizeBytes'>

function firstPositive(...values: (string | number | undefined)[]): number {
  return values.map(Number).find((value) => Number.isFinite(value) && value > 0) ?? 0
}

function frameRate(stream: ProbedStream | undefined): number {
  const read = (rate: string | undefined) => {
    const [over = 0, under = 0] = rate?.includes('/') ? rate.split('/').map(Number) : []
    const value = over > 0 && under > 0 ? Math.round((over / under) * 100) / 100 : 0
    return value <= 240 ? value : 0
  }
  const rate = read(stream?.avg_frame_rate) || read(stream?.r_frame_rate) || DEFAULTS.fps
  if (rate > 120) return 60
  return rate < 1 ? DEFAULTS.fps : rate
}

/** Ends of streams that are so close to those of their file are the same. */
const SAME_END_SEC = 0.25
/** Below it, a frame that lies between two moments is missed by a seek. */
const SLOW_FPS = 10

/** Where a stream lies in its file; Matroska tells the end in words of its own. */
function stretchOf(stream: ProbedStream, fileStart: number, fileSec: number): MediaStretch {
  const startSec = Math.max(0, (Number(stream.start_time) || 0) - fileStart)
  const [hours, minutes, seconds] = stream.tags?.DURATION?.split(':').map(Number) ?? []
  const taggedEnd = (hours ?? 0) * 3600 + (minutes ?? 0) * 60 + (seconds ?? 0)
  const endSec = Number(stream.duration) > 0 ? startSec + Number(stream.duration) : taggedEnd || fileSec
  return {
    startSec: startSec < SAME_END_SEC ? 0 : startSec,
    endSec: Math.abs(fileSec - endSec) < SAME_END_SEC ? fileSec : endSec,
  }
}

/** Whether frames can be missing: there are fewer than the named rate gives, they come very seldom, or nobody counted. */
function hasUnevenFrames({ nb_frames, avg_frame_rate, r_frame_rate }: ProbedStream): boolean {
  const read = (rate = '') => {
    const [over = 0, under = 0] = rate.split('/').map(Number)
    return over / under
  }
  const [average, named] = [read(avg_frame_rate), read(r_frame_rate)]
  return !nb_frames || average < SLOW_FPS || average < named * 0.97
}

function isTurned(stream: ProbedStream | undefined): boolean {
  const matrix = stream?.side_data_list?.find((entry) =>
    ['number', 'string'].includes(typeof entry?.rotation),
  )
  const rotation = Number(stream?.tags?.rotate) || Number(matrix?.rotation) || 0
  return Math.abs(Math.round(rotation)) % 180 === 90
}

/** Turns ffprobe's answer into the facts of a file; throws when it holds neither picture nor sound. */
export function describeProbe(file: FileFacts, output: ProbeOutput): MediaProbeInfo {
  const streams = output.streams ?? []
  // The cover of a music file is a video stream too, but nothing that could be shown as a film.
  const video = streams.find(
    (s) => s.codec_type === 'video' && Number(s.disposition?.attached_pic ?? 0) !== 1,
  )
  const audio = streams.find((s) => s.codec_type === 'audio')
  if (!video && !audio) throw new Error('File này không có hình ảnh hay âm thanh dùng được.')

  const longestSec = Math.max(0, ...streams.map((stream) => Number(stream.duration) || 0))
  const duration = firstPositive(output.format?.duration, longestSec)
  const named = inferMediaKind(file.path)
  const still = named === 'image' && duration <= STILL_PICTURE_SEC
  const kind: MediaKind = !video || named === 'audio' ? 'audio' : still ? 'image' : 'video'
  const size = [video?.width || 1920, video?.height || 1080]
  const whereIs = (stream: ProbedStream) =>
    stretchOf(stream, Number(output.format?.start_time) || 0, duration)
  const [width = 0, height = 0] = kind === 'audio' ? [0, 0] : isTurned(video) ? size.reverse() : size
  return {
    ...file,
    duration: kind === 'image' ? 0 : duration,
    ...(kind === 'video' && video && { seen: whereIs(video) }),
    ...(kind !== 'image' && audio && { heard: whereIs(audio) }),
    ...(kind === 'video' && video && hasUnevenFrames(video) && { hasUnevenFrames: true }),
    width,
    height,
    fps: frameRate(video),
    codec: video?.codec_name || audio?.codec_name || 'unknown',
    pixFmt: video?.pix_fmt || DEFAULTS.pixFmt,
    bitrate: firstPositive(output.format?.bit_rate, video?.bit_rate, audio?.bit_rate) || DEFAULTS.bitrate,
    hasAudio: audio !== undefined,
    audioCodec: audio?.codec_name || NO_AUDIO,
    sampleRate: Number(audio?.sample_rate) || DEFAULTS.sampleRate,
    channels: Number(audio?.channels) || DEFAULTS.channels,
    kind,
  }
}

function describePicture(file: FileFacts): MediaProbeInfo | undefined {
  const size = inferMediaKind(file.path) === 'image' ? readImageDimensionsFast(file.path) : undefined
  if (!size) return undefined
  return {
    ...file,
    duration: 0,
    width: size.width,
    height: size.height,
    fps: DEFAULTS.fps,
    codec: size.codec,
    pixFmt: DEFAULTS.pixFmt,
    bitrate: DEFAULTS.bitrate,
    hasAudio: false,
    audioCodec: NO_AUDIO,
    sampleRate: DEFAULTS.sampleRate,
    channels: DEFAULTS.channels,
    kind: 'image',
  }
}

async function runFfprobe(file: string): Promise<ProbeOutput> {
  // Long clips of phones need these bounds; with smaller ones they come back without a size.
  const bounds = ['-probesize', '50000000', '-analyzeduration', '20000000']
  const output = ['-print_format', 'json', '-show_format', '-show_streams']
  const result = await shortRuns.run(() =>
    runChild(getFfprobePath(), ['-v', 'error', ...bounds, ...output, file], { timeoutMs: PROBE_TIMEOUT_MS }),
  )
  if (result.outcome === 'missing') throw new NoFfprobeError()
  if (result.outcome === 'timeout')
    throw new Error('Đọc file quá 10 giây. File có thể bị hỏng hoặc ổ đĩa quá chậm.')
  if (result.code !== 0) throw new Error(`Không đọc được file (mã ${result.code}): ${result.errorTail}`)
  return JSON.parse(result.stdout.toString('utf8')) as ProbeOutput
}

function remember(key: string, info: MediaProbeInfo): MediaProbeInfo {
  const oldest = metadataCache.keys().next()
  if (metadataCache.size > MAX_REMEMBERED && !oldest.done) metadataCache.delete(oldest.value)
  metadataCache.set(key, Object.freeze(info))
  return info
}

/** The facts of a local media file; rejects with a sentence for the user when it can't be used. */
export async function probeMediaFile(filePath: string): Promise<MediaProbeInfo> {
  const path = resolve(filePath)
  const status = await stat(path)
  const key = `${path}:${status.mtimeMs}:${status.size}`
  const known = metadataCache.get(key) ?? underWay.get(key)
  if (known) return known

  const file = { path, name: basename(path), sizeBytes: status.size }
  const picture = describePicture(file)
  if (picture) return remember(key, picture)
  const run = runFfprobe(path)
    .then((output) => remember(key, describeProbe(file, output)))
    .finally(() => underWay.delete(key))
  underWay.set(key, run)
  return run
}
