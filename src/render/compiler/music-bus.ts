import { fileInput, getBgmFilePath, listBundledBgms, sanitizeLocalMediaPath } from '../../host/index.ts'
import {
  clamp,
  normalizeBgmSelectionIds,
  orderMusic,
  planMusicSegments,
  resolveMusicLevel,
} from '../../shared/index.ts'
import { fmtDur, numberOr } from '../filter-text.ts'
import type { CompileFrame } from './frame.ts'
import { segmentFilters, wholeVideoFilters } from './music-segments.ts'
import { toStereo } from './scene-sound.ts'

interface Track {
  path: string
  channels?: number
  durationSec?: number
}

const MUSIC = 'bgm_bus'

/** The files to play, one after another. */
function chooseTracks(frame: CompileFrame): Track[] {
  const { job, template, files, timeline } = frame
  if (job.bgmId === 'none') return []
  if (job.customBgmPath) {
    // The user's own file plays alone. When it is gone, silence is better than a strange song.
    const own = sanitizeLocalMediaPath(job.customBgmPath)
    return files.exists(own) ? [{ path: own, channels: job.customBgmChannels }] : []
  }
  const library = listBundledBgms()
  const ids = normalizeBgmSelectionIds(job.bgmIds, job.bgmId || template.defaultBgmId)
  const tracks = new Map<string, Track>()
  for (const id of ids) {
    const path = getBgmFilePath(id)
    const durationSec = library.find((track) => track.id === id)?.durationSec
    if (files.exists(path)) tracks.set(path.toLowerCase(), { path, durationSec })
  }
  const scenes = job.scenes.map(({ scene }) => scene)
  return orderMusic([...tracks.values()], timeline.totalSec, job.bgmPlayMode, scenes)
}

/** Adds the tracks as inputs and gives the label of the music. Only the last one repeats. */
function addTracks(frame: CompileFrame, tracks: readonly Track[]): string {
  const { graph, files } = frame
  const { totalSec } = frame.timeline
  const labels = tracks.map(({ path }, index) => {
    const isLast = index === tracks.length - 1
    const endless = isLast ? ['-stream_loop', '-1', '-t', fmtDur(totalSec)] : []
    const input = graph.addInput(...endless, ...fileInput(files.nameOf(path)))
    return `${input}:a`
  })
  const even = labels.map((label, index) =>
    graph.apply([label], [toStereo(tracks[index]!.channels), 'asetpts=PTS-STARTPTS'], 'track'),
  )
  if (even.length === 1) return even[0]!
  const join = [`concat=n=${even.length}:v=0:a=1`, `atrim=0:${fmtDur(totalSec)}`, 'asetpts=PTS-STARTPTS']
  return graph.apply(even, join, 'playlist')
}

/** Lays music under the video; gives its label, or nothing when none is heard. `isAlone`: no scene has a sound. */
export function addMusicBus(frame: CompileFrame, isAlone: boolean): string | undefined {
  const { graph, job, template } = frame
  const { scenes, totalSec } = frame.timeline
  const segments = planMusicSegments(scenes, totalSec)
  if (segments.every((segment) => segment.muteBgm)) return undefined
  const tracks = chooseTracks(frame)
  if (tracks.length === 0) return undefined
  const music = addTracks(frame, tracks)
  const setDb = clamp(numberOr(job.bgmVolumeDb, numberOr(template.bgmDuckDb, -18)), -32, -6)
  const level = resolveMusicLevel(setDb, isAlone)
  if (segments.length === 1) {
    graph.chain([music], wholeVideoFilters(totalSec, level), [MUSIC])
    return MUSIC
  }
  const copies = segments.map(() => graph.newLabel('music'))
  const whole = [`atrim=0:${fmtDur(totalSec)}`, 'asetpts=PTS-STARTPTS', `asplit=${segments.length}`]
  graph.chain([music], whole, copies)
  const parts = copies.map((copy, index) =>
    graph.apply([copy], segmentFilters(segments, index, level), 'stretch'),
  )
  graph.chain(parts, [`concat=n=${parts.length}:v=0:a=1`], [MUSIC])
  return MUSIC
}
