import { fileInput, getBgmFilePath, listBundledBgms, sanitizeLocalMediaPath } from '../../host/index.ts'
import {
  chooseMusic,
  clamp,
  type MusicTrack,
  planMusicSegments,
  resolveMusicLevel,
} from '../../shared/index.ts'
import { fmtDur, numberOr } from '../filter-text.ts'
import type { CompileFrame } from './frame.ts'
import { segmentFilters, wholeVideoFilters } from './music-segments.ts'
import { toStereo } from './scene-sound.ts'

const MUSIC = 'bgm_bus'

/** The files to play, one after another. When the user's own one is gone, silence is better than a strange song. */
function chooseTracks({ job, template, files, timeline }: CompileFrame): MusicTrack[] {
  const choice = {
    ...job,
    customBgmPath: job.customBgmPath && (sanitizeLocalMediaPath(job.customBgmPath) ?? job.customBgmPath),
    defaultBgmId: template.defaultBgmId,
    scenes: job.scenes.map(({ scene }) => scene),
  }
  const music = chooseMusic(choice, listBundledBgms(), timeline.totalSec, getBgmFilePath)
  return music.filter(({ path }) => files.exists(path))
}

/** Adds the tracks as inputs and gives the label of the music. Only the last one repeats. */
function addTracks(frame: CompileFrame, tracks: readonly MusicTrack[]): string {
  const { graph, files, job } = frame
  const { totalSec } = frame.timeline
  const labels = tracks.map(({ path }, index) => {
    const isLast = index === tracks.length - 1
    const endless = isLast ? ['-stream_loop', '-1', '-t', fmtDur(totalSec)] : []
    const input = graph.addInput(...endless, ...fileInput(files.nameOf(path)))
    return `${input}:a`
  })
  const stereo = toStereo(job.customBgmPath ? job.customBgmChannels : undefined)
  const even = labels.map((label) => graph.apply([label], [stereo, 'asetpts=PTS-STARTPTS'], 'track'))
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
