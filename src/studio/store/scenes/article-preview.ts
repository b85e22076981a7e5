import type { MediaAsset, Scene } from '../../../shared/index.ts'

const SECONDS_PER_PICTURE = 5

/**
 * The silent slide show of an article's pictures that stands in the studio until a script is written.
 * The stamp keeps the ids of two previews apart.
 */
export function buildPreviewScenesFromArticleAssets(
  title: string | undefined,
  assets: readonly MediaAsset[],
  stamp: number,
): Scene[] {
  const headline = (title || 'Bản tin Mới').trim().toLocaleUpperCase('vi')
  const pictures = new Map<string, MediaAsset>()
  for (const asset of assets) {
    const key = asset.path?.toLowerCase()
    if (key && asset.kind === 'image' && !pictures.has(key)) pictures.set(key, asset)
  }
  const scene = (index: number, picture?: MediaAsset): Scene => ({
    id: `art-prev-${stamp}-${index}`,
    index,
    phase: index === 0 ? 'hook' : 'body',
    displayHeadline: index === 0 ? headline : `ẢNH #${index + 1} · ${headline}`,
    ttsSpokenText: '',
    imageSearchQuery: '',
    ...(picture && { mediaAssetId: picture.id, mediaPath: picture.path }),
    motionStyle: picture && picture.width <= picture.height ? 'full_bleed_kenburns' : 'blur_3zone',
    inSec: 0,
    outSec: SECONDS_PER_PICTURE,
    estimatedDurationSec: SECONDS_PER_PICTURE,
    isSoundbite: false,
    bgVideoVolumePercent: 0,
    safetyRedX: false,
  })
  if (pictures.size === 0) return [scene(0)]
  return [...pictures.values()].map((picture, index) => scene(index, picture))
}
