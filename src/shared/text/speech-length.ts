import { clamp, roundToDecimals } from '../numbers.ts'
import { splitWords } from './narration.ts'

/** Seconds that a typed line takes to say. */
export function estimateManualSpeechSec(text: string): number {
  const words = splitWords(text).length
  return words === 0 ? 3 : roundToDecimals(clamp(words / 2.8 + 0.45, 2.5, 25), 2)
}
