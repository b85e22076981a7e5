import { fileName, isCameraNumber, type MediaAsset, type Scene } from '../../../shared/index.ts'

/**
 * The only scene of a project that nobody has worked on yet: a title over one medium or none. The title of a file makes
 * room for the first line, and one that only counts is none.
 */
export function singleScene(
  id: string,
  title: string,
  durationSec: number,
  medium?: Pick<MediaAsset, 'path'> & Partial<MediaAsset>,
): Scene {
  const isNumber = medium && isCameraNumber(title, [{ name: fileName(medium.path) }])
  return {
    id,
    index: 0,
    phase: 'hook',
    displayHeadline: isNumber ? '' : title.toLocaleUpperCase('vi'),
    ...(medium && { headlineFrom: 'line' }),
    ttsSpokenText: '',
    imageSearchQuery: '',
    ...(medium && { mediaPath: medium.path }),
    ...(medium?.id && { mediaAssetId: medium.id }),
    ...(medium?.delogoRegions && { delogoRegions: medium.delogoRegions }),
    motionStyle: 'blur_3zone',
    inSec: 0,
    outSec: durationSec,
    estimatedDurationSec: durationSec,
    isSoundbite: false,
    bgVideoVolumePercent: 0,
    safetyRedX: false,
  }
}
