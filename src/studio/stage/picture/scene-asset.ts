import type { MediaAsset, Scene } from '../../../shared/index.ts'

/** The project's facts of the medium that a scene shows. */
export function findSceneAsset(
  { mediaAssetId, mediaPath }: Pick<Scene, 'mediaAssetId' | 'mediaPath'>,
  assets: readonly MediaAsset[],
): MediaAsset | undefined {
  const path = mediaPath?.toLowerCase()
  return (
    assets.find((asset) => asset.id === mediaAssetId) ??
    assets.find((asset) => asset.path.toLowerCase() === path)
  )
}
