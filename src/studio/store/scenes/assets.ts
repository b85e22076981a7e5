import { isAutoWebAsset, type MediaAsset } from '../../../shared/index.ts'

/** How paths are compared: one file may come back under another letter case. */
export const pathKey = (path: string): string => path.toLowerCase()

/** The assets with the incoming ones; a file that is already there is replaced in its place. */
export function mergeAssets(assets: readonly MediaAsset[], incoming: readonly MediaAsset[]): MediaAsset[] {
  const byPath = new Map<string, MediaAsset>()
  for (const asset of [...assets, ...incoming]) byPath.set(pathKey(asset.path), asset)
  return [...byPath.values()]
}

/** The files that the user added herself, as opposed to what a harvest or a web search brought. */
export const ownAssets = (assets: readonly MediaAsset[]): MediaAsset[] =>
  assets.filter((asset) => !isAutoWebAsset(asset))

export const pictures = (assets: readonly MediaAsset[]): MediaAsset[] =>
  assets.filter((asset) => asset.kind === 'image')

/** Whether a scene can show it; sound files stay in the project's media only. */
export const isVisual = (asset: MediaAsset): boolean => asset.kind === 'image' || asset.kind === 'video'

/** The last part of a path, on any system. */
export const fileName = (path: string): string => path.split(/[\\/]/).at(-1) ?? ''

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
