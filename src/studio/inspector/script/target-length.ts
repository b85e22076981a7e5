import { clamp, SECONDS_OF_DURATION_PRESET } from '../../../shared/index.ts'
import type { StudioState } from '../../store/index.ts'

export const SHORTEST_SEC = 15
export const LONGEST_SEC = 240

/** The lengths that have a button of their own. */
export const OFFERED_SECONDS: readonly number[] = [15, 30, 45, 60, 90, 120]

/** The length that the controls show for a commentary: the wished one, or that of the clips. */
export function effectiveTargetSec({
  targetDurationPreset,
  customDurationSec,
  assets,
}: Pick<StudioState, 'targetDurationPreset' | 'customDurationSec' | 'assets'>): number {
  if (targetDurationPreset === 'custom') return customDurationSec || 45
  const ofPreset = SECONDS_OF_DURATION_PRESET[targetDurationPreset]
  if (ofPreset) return ofPreset
  const footage = assets
    .filter((asset) => asset.kind === 'video' && asset.duration > 0.5)
    .reduce((sum, asset) => sum + asset.duration, 0)
  return footage >= 8 ? clamp(Math.round(footage), SHORTEST_SEC, 180) : 45
}

/** The length that a text means which is no number within the limits: nothing is the shortest, words are 45 s. */
export function readUnusualLength(text: string): number {
  const seconds = Number(text.trim())
  return Number.isNaN(seconds) ? 45 : clamp(Math.round(seconds), SHORTEST_SEC, LONGEST_SEC)
}
