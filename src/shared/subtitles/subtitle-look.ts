import { clamp } from '../numbers.ts'
import type { SubtitleConfig } from '../records/index.ts'
import type { SubtitleCue } from './subtitle-cues.ts'

/** The box behind a subtitle line as a CSS colour; undefined without one. */
export function resolveSubtitleFill({
  mode,
  bgBoxOpacity,
}: Pick<SubtitleConfig, 'mode' | 'bgBoxOpacity'>): string | undefined {
  if (mode === 'broadcast_box') return `rgba(9, 11, 16, ${Math.max(0.35, (bgBoxOpacity || 65) / 100)})`
  return bgBoxOpacity > 0 ? `rgba(0, 0, 0, ${clamp(bgBoxOpacity / 100, 0, 0.85)})` : undefined
}

/** Whether the voice has reached a word; a standing stage shows the first word of its line lit. */
export function isWordLit(cue: SubtitleCue, position: number, timeSec: number, isPlaying: boolean): boolean {
  const isReached = timeSec >= (cue.words[position]?.startSec ?? 0) - 0.02
  return isReached || (!isPlaying && position === 0 && timeSec <= cue.startSec + 0.05)
}
