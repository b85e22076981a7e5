import { clamp } from '../numbers.ts'

/** A stretch of the video in which the music is heard, or is not. */
export interface MusicSegment {
  startSec: number
  endSec: number
  muteBgm: boolean
}

/** Where the music plays and where it makes room for a clip that speaks for itself. */
export function planMusicSegments(
  scenes: readonly { startSec: number; durSec: number; muteBgm: boolean }[],
  totalSec: number,
): MusicSegment[] {
  const segments: MusicSegment[] = []
  for (const { startSec, durSec, muteBgm } of scenes) {
    if (durSec <= 0.001) continue
    const last = segments.at(-1)
    if (last?.muteBgm === muteBgm) last.endSec = startSec + durSec
    else segments.push({ startSec, endSec: startSec + durSec, muteBgm })
  }
  const last = segments.at(-1)
  if (last) last.endSec = totalSec
  return segments
}

/** How long the music of a stretch swells and dies away: softly wherever silence or an end of the video touches it. */
export function musicFades(
  segments: readonly MusicSegment[],
  index: number,
): { inSec: number; outSec: number } {
  const { startSec, endSec } = segments[index]!
  if (segments.length === 1) {
    return { inSec: Math.min(0.35, 0.2 * endSec), outSec: Math.max(0.05, endSec - Math.max(0.2, endSec - 1)) }
  }
  const length = Math.max(0.05, endSec - startSec)
  if (length < 0.15) return { inSec: 0, outSec: 0 }
  const [before, after] = [segments[index - 1], segments[index + 1]]
  const inSec = !before || before.muteBgm ? Math.min(0.35, 0.4 * length) : 0
  if (!after) return { inSec, outSec: Math.min(1, 0.5 * length) }
  return { inSec, outSec: after.muteBgm ? Math.min(0.45, 0.45 * length) : 0 }
}

/** How much of its level the music has at a moment, from 0 to 1. */
export function musicShareAt(segments: readonly MusicSegment[], sec: number): number {
  const index = segments.findIndex(({ endSec }) => sec < endSec)
  const segment = segments[index]
  if (!segment || segment.muteBgm) return 0
  const { inSec, outSec } = musicFades(segments, index)
  const swelling = inSec > 0 ? (sec - segment.startSec) / inSec : 1
  const dying = outSec > 0 ? (segment.endSec - sec) / outSec : 1
  return clamp(Math.min(swelling, dying), 0, 1)
}
