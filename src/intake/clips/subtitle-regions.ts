import type { DelogoRect, MediaProbeInfo } from '../../shared/index.ts'
import type { HarvestServices } from '../harvest-services.ts'

/** The boxes of subtitles that are burned into a clip; nothing when there are none or nobody can look. */
export async function findSubtitleRegions(
  { detectSubtitleRegionsFromVideo }: HarvestServices,
  clip: MediaProbeInfo,
): Promise<DelogoRect[] | undefined> {
  const found = await detectSubtitleRegionsFromVideo?.(clip.path, {
    maxRegions: 2,
    durationSec: clip.duration,
  })
  return found?.ok && found.regions.length > 0 ? found.regions : undefined
}
