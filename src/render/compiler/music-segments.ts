import { fixed } from '../filter-text.ts'
import type { SceneTime } from './scene-timing.ts'

/** A stretch of the video in which the music is heard, or is not. */
export interface MusicSegment {
  startSec: number
  endSec: number
  muteBgm: boolean
}

/** Where the music plays and where it makes room for a clip that speaks for itself. */
export function planMusicSegments(scenes: readonly SceneTime[], totalSec: number): MusicSegment[] {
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

const restart = 'asetpts=PTS-STARTPTS'

/** The filters of music that plays through the whole video. */
export function wholeVideoFilters(totalSec: number, levelDb: number): string[] {
  const fadeOutAt = Math.max(0.2, totalSec - 1)
  return [
    `atrim=0:${fixed(totalSec)}`,
    restart,
    `volume=${fixed(levelDb, 1)}dB`,
    `afade=t=in:st=0:d=${fixed(Math.min(0.35, 0.2 * totalSec))}`,
    `afade=t=out:st=${fixed(fadeOutAt)}:d=${fixed(Math.max(0.05, totalSec - fadeOutAt))}`,
    restart,
  ]
}

/** The filters of one stretch, with soft ends wherever silence or the video's end touches it. */
export function segmentFilters(segments: readonly MusicSegment[], index: number, levelDb: number): string[] {
  const { startSec, endSec, muteBgm } = segments[index]!
  const cut = [`atrim=start=${fixed(startSec)}:end=${fixed(endSec)}`, restart]
  if (muteBgm) return [...cut, 'volume=0']
  const length = Math.max(0.05, endSec - startSec)
  const before = segments[index - 1]
  const after = segments[index + 1]
  let fadeIn = 0
  let fadeOut = 0
  if (length >= 0.15) {
    if (!before || before.muteBgm) fadeIn = Math.min(0.35, 0.4 * length)
    if (!after) fadeOut = Math.min(1, 0.5 * length)
    else if (after.muteBgm) fadeOut = Math.min(0.45, 0.45 * length)
  }
  return [
    ...cut,
    `volume=${fixed(levelDb, 1)}dB`,
    ...(fadeIn > 0.05 ? [`afade=t=in:st=0:d=${fixed(fadeIn)}`] : []),
    ...(fadeOut > 0.05 ? [`afade=t=out:st=${fixed(Math.max(0, length - fadeOut))}:d=${fixed(fadeOut)}`] : []),
  ]
}
