import { type MusicSegment, musicFades } from '../../shared/index.ts'
import { fixed } from '../filter-text.ts'

const restart = 'asetpts=PTS-STARTPTS'

/** The filters of music that plays through the whole video. */
export function wholeVideoFilters(totalSec: number, levelDb: number): string[] {
  const { inSec, outSec } = musicFades([{ startSec: 0, endSec: totalSec, muteBgm: false }], 0)
  return [
    `atrim=0:${fixed(totalSec)}`,
    restart,
    `volume=${fixed(levelDb, 1)}dB`,
    `afade=t=in:st=0:d=${fixed(inSec)}`,
    `afade=t=out:st=${fixed(Math.max(0.2, totalSec - 1))}:d=${fixed(outSec)}`,
    restart,
  ]
}

/** The filters of one stretch, with soft ends wherever silence or the video's end touches it. */
export function segmentFilters(segments: readonly MusicSegment[], index: number, levelDb: number): string[] {
  const { startSec, endSec, muteBgm } = segments[index]!
  const cut = [`atrim=start=${fixed(startSec)}:end=${fixed(endSec)}`, restart]
  if (muteBgm) return [...cut, 'volume=0']
  const length = Math.max(0.05, endSec - startSec)
  const { inSec, outSec } = musicFades(segments, index)
  return [
    ...cut,
    `volume=${fixed(levelDb, 1)}dB`,
    ...(inSec > 0.05 ? [`afade=t=in:st=0:d=${fixed(inSec)}`] : []),
    ...(outSec > 0.05 ? [`afade=t=out:st=${fixed(Math.max(0, length - outSec))}:d=${fixed(outSec)}`] : []),
  ]
}
