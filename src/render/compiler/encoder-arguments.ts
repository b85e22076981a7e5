import type { ExportQuality } from '../../shared/index.ts'

/** The encoder that works on every computer. */
export const SOFTWARE_ENCODER = 'libx264'

interface QualityRow {
  bitrate: string
  maxRate: string
  /** Constant quality of NVENC and the software encoder; lower is better. */
  quality: string
  qsvQuality: string
}

const QUALITY: Record<ExportQuality, QualityRow> = {
  '720p': { bitrate: '5M', maxRate: '8M', quality: '21', qsvQuality: '23' },
  '1080p': { bitrate: '8M', maxRate: '12M', quality: '20', qsvQuality: '21' },
  '2k': { bitrate: '16M', maxRate: '24M', quality: '18', qsvQuality: '19' },
}

/** The arguments of the video encoder; an unknown one becomes the software encoder. */
export function videoEncoderArguments(encoder: string, exportQuality: ExportQuality): string[] {
  const { bitrate, maxRate, quality, qsvQuality } = QUALITY[exportQuality]
  switch (encoder) {
    case 'h264_nvenc':
      return [
        ...['-c:v', 'h264_nvenc', '-preset', 'p2', '-tune', 'hq', '-rc', 'vbr', '-cq', quality],
        ...['-b:v', bitrate, '-maxrate', maxRate, '-pix_fmt', 'yuv420p'],
      ]
    case 'h264_videotoolbox':
      return [
        ...['-c:v', 'h264_videotoolbox', '-b:v', bitrate, '-maxrate', maxRate],
        // Another program may hold the hardware encoder.
        ...['-pix_fmt', 'yuv420p', '-allow_sw', '1'],
      ]
    case 'h264_qsv':
      return ['-c:v', 'h264_qsv', '-preset', 'veryfast', '-global_quality', qsvQuality, '-pix_fmt', 'nv12']
    case 'h264_amf':
      return ['-c:v', 'h264_amf', '-quality', 'speed', '-pix_fmt', 'yuv420p']
    default:
      return ['-c:v', SOFTWARE_ENCODER, '-preset', 'superfast', '-crf', quality, '-pix_fmt', 'yuv420p']
  }
}

/** What tells players that the colours are those of HD video. */
export const COLOR_TAGS: readonly string[] = [
  ...['-colorspace', 'bt709', '-color_primaries', 'bt709', '-color_trc', 'bt709', '-color_range', 'tv'],
]

export const AUDIO_ARGUMENTS: readonly string[] = ['-c:a', 'aac', '-b:a', '192k', '-ar', '48000', '-ac', '2']

/** An MP4 with its index in front starts before it is loaded. */
export const INDEX_IN_FRONT: readonly string[] = ['-movflags', '+faststart']
