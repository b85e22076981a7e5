import type { MediaAsset, Scene } from '../records/index.ts'

/** The fields by which a scene shows a medium; its blurred boxes are copied, as the user may move them. */
export function showing(
  medium: MediaAsset | undefined,
): Pick<Scene, 'mediaAssetId' | 'mediaPath' | 'delogoRegions'> {
  return {
    mediaAssetId: medium?.id,
    mediaPath: medium?.path,
    delogoRegions: medium?.delogoRegions?.length
      ? medium.delogoRegions.map((region) => ({ ...region }))
      : undefined,
  }
}
