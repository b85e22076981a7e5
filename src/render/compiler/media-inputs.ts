import { type MediaKind, wrapSeekSec } from '../../shared/index.ts'
import { fixed, fmtDur } from '../filter-text.ts'
import type { TimelineRenderJob } from '../job.ts'
import type { CompileFrame } from './frame.ts'
import { isImageAsset } from './image-motion.ts'

/*
 * Pictures and clips are opened here by their names alone: each was measured before, and one that only claims to be
 * a picture or a clip was left out then. To name the formats at each input would break the limit of a command line.
 */

export interface MediaInput {
  idx: number
  /** A plain colour that stands in for a missing file. */
  isSynthetic: boolean
}

export interface MediumToAdd {
  path: string | undefined
  kind: MediaKind | undefined
  seekSec?: number
  /** The length that is needed. */
  durationSec: number
  sourceDurationSec?: number
  codec?: string
}

const MISSING_MEDIUM_COLOR = '0F172A'
const CUDA_CODECS = new Set(['vp9', 'hevc', 'h264', 'av1'])

/** Whether the graphics card decodes a clip: only when it also encodes, and only what it knows. */
function isCudaDecodableInput(job: TimelineRenderJob, codec: string | undefined): boolean {
  return (
    Boolean(job.hwDecodeCuda) && job.encoder === 'h264_nvenc' && CUDA_CODECS.has(String(codec).toLowerCase())
  )
}

/**
 * The decoder of a clip. Left to itself it takes a thread for each core, and each thread keeps frames: a hundred
 * clips would need more memory than most computers have.
 */
export const CLIP_DECODER: readonly string[] = ['-threads', '1']

/** The decoder of a clip, on the graphics card where that can do it. */
export function decoderOptions(job: TimelineRenderJob, codec: string | undefined): string[] {
  return [...(isCudaDecodableInput(job, codec) ? ['-hwaccel', 'cuda'] : []), ...CLIP_DECODER]
}

/** The option that starts a clip later than at its beginning. */
export function seekOptions(seekSec: number): string[] {
  return seekSec > 0.01 ? ['-ss', fixed(seekSec)] : []
}

/** Adds a plain colour of the stage's size; six hex digits. */
export function addColorInput(frame: CompileFrame, hexDigits: string, durationSec: number): number {
  const size = `${frame.stage.width}x${frame.stage.height}`
  return frame.graph.addInput(
    ...['-f', 'lavfi', '-i', `color=c=0x${hexDigits}:s=${size}:r=30:d=${fmtDur(durationSec)}`],
  )
}

/** Adds a picture file. It enters as one single frame, which the graph repeats: GIF can't be looped at the input. */
export function addPictureInput(frame: CompileFrame, path: string, durationSec: number): number {
  // A decoder takes a thread for each core unless told otherwise, and there are hundreds of pictures.
  const options = ['-threads', '1', '-t', fmtDur(durationSec)]
  return frame.graph.addInput(...options, '-i', frame.files.nameOf(path))
}

/** Adds a raster that the compiler wrote: one raw frame of the stage's size. */
export function addRasterInput(frame: CompileFrame, path: string, format: 'gray' | 'rgba'): number {
  const size = `${frame.stage.width}x${frame.stage.height}`
  return frame.graph.addInput(
    ...['-f', 'rawvideo', '-pix_fmt', format, '-s', size, '-i', frame.files.nameOf(path)],
  )
}

/** Adds a picture or an endlessly repeated clip, or a plain colour when the file is gone. */
export function addTimelineInput(frame: CompileFrame, medium: MediumToAdd): MediaInput {
  const { path, kind, durationSec } = medium
  if (!frame.files.exists(path)) {
    return { idx: addColorInput(frame, MISSING_MEDIUM_COLOR, durationSec), isSynthetic: true }
  }
  if (isImageAsset(path, kind)) {
    return { idx: addPictureInput(frame, path, durationSec), isSynthetic: false }
  }
  const idx = frame.graph.addInput(
    ...decoderOptions(frame.job, medium.codec),
    ...['-stream_loop', '-1'],
    ...seekOptions(wrapSeekSec(medium.seekSec, medium.sourceDurationSec)),
    ...['-t', fmtDur(durationSec), '-i', frame.files.nameOf(path)],
  )
  return { idx, isSynthetic: false }
}
