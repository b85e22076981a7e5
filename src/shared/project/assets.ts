import { isAutoWebAsset } from '../media-address.ts'
import type { MediaAsset } from '../records/index.ts'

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
