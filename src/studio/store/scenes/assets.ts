import type { MediaAsset } from '../../../shared/index.ts'

export { fileName, isVisual, mergeAssets, ownAssets, pathKey, pictures } from '../../../shared/index.ts'

/** A stand-in for a file of which little more than its path is known. */
export function unprobedAsset(
  known: Pick<MediaAsset, 'id' | 'name' | 'path' | 'kind' | 'createdAt' | 'width' | 'height' | 'duration'>,
): MediaAsset {
  const isVideo = known.kind === 'video'
  return {
    sizeBytes: 0,
    fps: isVideo ? 30 : 0,
    codec: isVideo ? 'h264' : 'mjpeg',
    pixFmt: 'yuv420p',
    bitrate: 0,
    hasAudio: isVideo,
    audioCodec: isVideo ? 'aac' : '',
    sampleRate: isVideo ? 48000 : 0,
    channels: isVideo ? 2 : 0,
    ...known,
  }
}
