import { type DelogoRect, errorText, type MediaProbeInfo } from '../../shared/index.ts'
import type { HarvestServices } from '../harvest-services.ts'

/** What a harvest knows of the subtitles that are burnt into a clip. */
export interface ScannedClip {
  /** Their boxes, none when the clip has no subtitles; absent as long as nobody could look. */
  delogoRegions?: DelogoRect[]
  /** Why nobody could look. */
  scanErrorMessage?: string
}

/** Looks for subtitles that are burnt into a clip. A scan that fails leaves the clip as it is, for the next one. */
export async function scanClip(
  { detectSubtitleRegionsFromVideo }: HarvestServices,
  { path, duration: durationSec }: MediaProbeInfo,
): Promise<ScannedClip> {
  try {
    const found = await detectSubtitleRegionsFromVideo?.(path, { maxRegions: 2, durationSec })
    if (!found) return {}
    return found.errorMessage ? { scanErrorMessage: found.errorMessage } : { delogoRegions: found.regions }
  } catch (error) {
    console.error(`[intake] ${path}:`, error)
    return { scanErrorMessage: errorText(error) }
  }
}
