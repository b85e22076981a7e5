import { clamp } from '../numbers.ts'
import type { TargetDurationPreset } from '../records/index.ts'

/** The lengths that have a name, in seconds. */
export const SECONDS_OF_DURATION_PRESET: Readonly<Partial<Record<TargetDurationPreset, number>>> = {
  short: 30,
  standard: 45,
  deep: 60,
}

/** The name of a length in seconds; "custom" when it has none. */
export function presetToDurationPreset(seconds: number): TargetDurationPreset {
  const presets = Object.keys(SECONDS_OF_DURATION_PRESET) as TargetDurationPreset[]
  return presets.find((preset) => SECONDS_OF_DURATION_PRESET[preset] === seconds) ?? 'custom'
}

/** A wished video length in whole seconds from 15 to 240; the fallback for anything that is no length. */
export function clampOutputDurationSec(seconds: unknown, fallback = 45): number {
  const value = typeof seconds === 'string' ? Number(seconds) : seconds
  if (typeof value !== 'number' || !Number.isFinite(value) || value <= 0) return fallback
  return clamp(Math.round(value), 15, 240)
}
