import { planBroll } from '../../shared/index.ts'
import { fixed, fmtDur, numberOr, restartAt } from '../filter-text.ts'
import { FPS } from './film-parts.ts'
import { isImageAsset } from './image-motion.ts'
import { CLIP_DECODER, decoderOptions, seekOptions } from './media-inputs.ts'
import type { Shot } from './shot.ts'
import { planSoundbite } from './soundbite-timing.ts'

/*
 * How a scene's own clip is read. Its picture and its sound can begin late and end early, each by itself, and a
 * minute can pass between two frames; the scene still gets a picture of its full length.
 */

interface Reading {
  seekSec: number
  readSec: number
  /** Read again from its beginning without end. */
  loops: boolean
  /** How much slower it is played. */
  slowdown: number
}

/** A clip that is entered later is read from so many frames before, so that each of its frames falls as it would. */
const LEAD = 3
/** The last moment of a picture that surely has a frame lies so far before its end. */
const LAST_FRAME_SEC = 0.1
/** Keeps the frames at their distance to the moment from which the clip is read, and so to its sound. */
const IN_STEP = 'fps=30:start_time=0'

function planReading({ scene, input, inSec, durSec, pictureSec }: Shot): Reading {
  const seenSec = numberOr(input.primaryDuration, 0)
  if (scene.isSoundbite) {
    const fileSec = Math.max(seenSec, input.primaryHeard?.endSec ?? 0)
    return { ...planSoundbite(inSec, durSec, fileSec), slowdown: 1 }
  }
  const plan = planBroll(input, durSec)
  if (plan.kind === 'loop')
    return { seekSec: plan.seekSec, readSec: pictureSec + 0.1, loops: true, slowdown: 1 }
  const slowdown = plan.kind === 'slowed' ? plan.slowdown : 1
  return { seekSec: plan.seekSec, readSec: plan.readSec, loops: false, slowdown }
}

/** Whether the clip is read once, as it was filmed. */
export function playsStraight(shot: Shot): boolean {
  const { loops, slowdown } = planReading(shot)
  return !loops && slowdown === 1
}

const lengthOption = ({ readSec, slowdown }: Reading) => [
  '-t',
  slowdown > 1 ? fixed(readSec) : fmtDur(readSec),
]

/** Adds the clip for its picture; answers the input and the filters that bring it into the scene's time. */
export function readClipPicture(shot: Shot, path: string): { idx: number; filters: string[] } {
  const { scene, input, job, skipped, durSec, pictureSec } = shot
  const reading = planReading(shot)
  const { loops, slowdown } = reading
  const seenUntil = numberOr(input.primaryDuration, 0) || Number.POSITIVE_INFINITY
  // Behind the end of its picture a clip shows its last frame, and before the beginning its first one.
  const seekSec = loops ? reading.seekSec : Math.min(reading.seekSec, Math.max(0, seenUntil - LAST_FRAME_SEC))
  const readSec = Math.max(reading.readSec, (input.primarySeenFrom ?? 0) - seekSec + LAST_FRAME_SEC)
  const missingSec = loops ? 0 : Math.max(0, seekSec + readSec - seenUntil)
  // A plain seek would skip the frame that still stands at this moment.
  const seeksBack = Boolean(input.primaryHasUnevenFrames) && !loops
  const leftOutSec = skipped > 0 ? (skipped - LEAD) / FPS : 0
  const idx = shot.graph.addInput(
    ...(scene.isSoundbite ? CLIP_DECODER : decoderOptions(job, input.primaryCodec)),
    ...(loops ? ['-stream_loop', '-1'] : []),
    ...(seeksBack ? ['-noaccurate_seek'] : []),
    ...seekOptions(seekSec + leftOutSec),
    ...(seeksBack ? [] : lengthOption({ ...reading, readSec: readSec - leftOutSec })),
    '-i',
    shot.files.nameOf(path),
  )
  const holdSec = shot.transitionSec + (slowdown > 1 ? 0.6 : 0.35) + missingSec
  const filters = [
    ...(slowdown > 1 ? [`setpts=${fixed(slowdown, 4)}*PTS`] : []),
    ...(seeksBack ? ['tpad=stop=-1:stop_mode=clone'] : []),
    IN_STEP,
    // While the next scene comes, nothing is seen of what she cut away behind this one.
    ...(scene.isSoundbite && !loops ? [`trim=duration=${fmtDur(durSec - leftOutSec)}`] : []),
    `tpad=stop_mode=clone:stop_duration=${fmtDur(holdSec)}`,
    ...(skipped > 0 ? [`trim=start_frame=${LEAD}`, 'setpts=PTS-STARTPTS'] : []),
    `trim=duration=${fmtDur(pictureSec - skipped / FPS)}`,
    restartAt(skipped),
  ]
  return { idx, filters }
}

/** Whether the input of the clip's picture gives its sound as well. */
export function sharesInput({ input }: Shot): boolean {
  const { primaryDuration, primaryHeard, primarySeenFrom, primaryHasUnevenFrames } = input
  const endsTogether = !primaryHeard || primaryHeard.endSec === primaryDuration
  return Boolean(input.primaryHasAudio) && endsTogether && !primarySeenFrom && !primaryHasUnevenFrames
}

/** Adds the clip once more, for its sound alone; nothing when it is silent all through the scene. */
export function addClipSound(shot: Shot): number | undefined {
  const { scene, input, files } = shot
  const path = scene.mediaPath
  if (!files.exists(path) || isImageAsset(path, input.primaryKind) || !input.primaryHasAudio) return undefined
  const reading = planReading(shot)
  const { seekSec, readSec, loops } = reading
  const { startSec, endSec } = input.primaryHeard ?? { startSec: 0, endSec: Number.POSITIVE_INFINITY }
  if (!loops && (seekSec > endSec - LAST_FRAME_SEC || seekSec + readSec < startSec)) return undefined
  return shot.graph.addInput(
    ...(loops ? ['-stream_loop', '-1'] : []),
    ...seekOptions(loops ? seekSec % endSec : seekSec),
    ...lengthOption(reading),
    '-i',
    files.nameOf(path),
  )
}
