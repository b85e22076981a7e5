import { clamp } from '../numbers.ts'
import type { TargetDurationPreset } from '../records/index.ts'

/** The length button that stands for a number of seconds; "custom" when none does. */
export function presetToDurationPreset(seconds: number): TargetDurationPreset {
  if (seconds === 30) return 'short'
  if (seconds === 45) return 'standard'
  return seconds === 60 ? 'deep' : 'custom'
}

/** A wished video length in whole seconds from 15 to 240; the fallback for anything that is no length. */
export function clampOutputDurationSec(seconds: unknown, fallback = 45): number {
  const value = typeof seconds === 'string' ? Number(seconds) : seconds
  if (typeof value !== 'number' || !Number.isFinite(value) || value <= 0) return fallback
  return clamp(Math.round(value), 15, 240)
}
