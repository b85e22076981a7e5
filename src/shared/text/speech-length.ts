import { clamp, roundToDecimals } from '../numbers.ts'

/** Seconds that a typed line takes to say. */
export function estimateManualSpeechSec(text: string): number {
  const words = text.split(/\s+/).filter((word) => word !== '').length
  return words === 0 ? 3 : roundToDecimals(clamp(words / 2.8 + 0.45, 2.5, 25), 2)
}
