import { changeBehind } from '../../shared/index.ts'
import { fixed } from '../filter-text.ts'
import type { FilterGraph } from './filter-graph.ts'
import { HD_COLORS } from './join.ts'
import type { Timeline } from './scene-timing.ts'

/*
 * A film is rendered in parts, several at once. All of them count in frames of the film, so that nobody sees where
 * it was cut.
 */

/** Frames a second of every film. */
export const FPS = 30
/** A part of a long film lasts about so long. */
const LONG_PART_FRAMES = 12 * FPS
/** Each scene costs memory, whatever its length. */
const SCENES_IN_PART = 2
/** A scene is entered at a multiple of so many frames, because only these are whole milliseconds of its clip. */
const ENTRY_FRAMES = 3

/** A stretch of the film that is rendered by itself, in frames of the film. */
export interface FilmPart {
  /** The first and the last scene that is seen in it. */
  firstScene: number
  lastScene: number
  startFrame: number
  endFrame: number
  /** Frames of the first scene that lie before this part and need not be made. */
  skipped: number
}

/** The frame at which ffmpeg's cross-fade puts a moment: it reads three decimals and rounds to the nearest. */
export const frameAt = (sec: number): number => Math.round(Number(sec.toFixed(3)) * FPS)

/** The number of frames of the whole film. */
export function countFrames({ scenes }: Timeline): number {
  const last = scenes.at(-1)!
  return frameAt(last.startSec) + frameAt(last.durSec)
}

/**
 * Cuts the film into parts: a short one into as many as run at once, a longer one into more. A border lies where a
 * cross-fade has just ended, or anywhere in a scene that can be entered later.
 */
export function cutFilm(
  timeline: Timeline,
  atOnce: number,
  canEnterLater: (scene: number) => boolean = () => false,
): FilmPart[] {
  const end = countFrames(timeline)
  const begins = timeline.scenes.map(({ startSec }) => frameAt(startSec))
  /** Where each scene stands alone: behind the cross-fade with the one before it. */
  const alone = begins.map((begin, index) => begin + frameAt(timeline.scenes[index - 1]?.transitionSec ?? 0))
  const nearest = (frame: number): number => {
    const scene = alone.findLastIndex((from) => from < frame)
    const entry = begins[scene]! + Math.round((frame - begins[scene]!) / ENTRY_FRAMES) * ENTRY_FRAMES
    if (canEnterLater(scene) && entry > alone[scene]! && entry < (begins[scene + 1] ?? end)) return entry
    return alone.reduce((best, from) => (Math.abs(from - frame) < Math.abs(best - frame) ? from : best))
  }
  const count = Math.max(atOnce, Math.round(end / LONG_PART_FRAMES))
  const wanted = Array.from({ length: count - 1 }, (_, at) => nearest(Math.round((end * (at + 1)) / count)))
  const begun = [...new Set([0, ...wanted])]
  const borders = begun.flatMap((from, at) => {
    const inside = alone.filter((border) => border > from && border < (begun[at + 1] ?? end))
    return [from, ...inside.filter((_, place) => place % SCENES_IN_PART === SCENES_IN_PART - 1)]
  })
  return borders.map((startFrame, at) => {
    const endFrame = borders[at + 1] ?? end
    const firstScene = alone.findLastIndex((from) => from <= startFrame)
    const isEnteredLater = startFrame > alone[firstScene]!
    return {
      firstScene,
      lastScene: begins.findLastIndex((begin) => begin < endFrame),
      startFrame,
      endFrame,
      skipped: isEnteredLater ? startFrame - begins[firstScene]! : 0,
    }
  })
}

/** What is seen of a scene in a part: the fade out of the one before it, itself alone, and the fade into the next. */
interface Pieces {
  head?: string
  alone?: string
  tail?: string
}

function cutScene(
  graph: FilterGraph,
  picture: string,
  pieces: readonly { name: keyof Pieces; from: number; until: number }[],
): Pieces {
  const seen = pieces.filter(({ from, until }) => until > from)
  const copies = seen.length > 1 ? seen.map(() => graph.newLabel('copy')) : [picture]
  if (seen.length > 1) graph.chain([picture], [`split=${seen.length}`], copies)
  return Object.fromEntries(
    seen.map(({ name, from, until }, at) => {
      const filters = [`trim=start_frame=${from}:end_frame=${until}`, 'setpts=PTS-STARTPTS']
      return [name, graph.apply([copies[at]!], filters, name)]
    }),
  )
}

/**
 * Joins the scenes of a part. Only the frames of a cross-fade pass its filter, which is slow. What comes out counts
 * its time from the beginning of the film.
 */
export function joinPart(
  graph: FilterGraph,
  pictures: readonly string[],
  { scenes }: Timeline,
  part: FilmPart,
  to: string,
): void {
  const film: string[] = []
  let fadingOut: string | undefined
  pictures.forEach((picture, place) => {
    const index = part.firstScene + place
    const begin = frameAt(scenes[index]!.startSec)
    const before = place === 0 ? undefined : scenes[index - 1]
    const fadeIn = frameAt(before?.transitionSec ?? 0)
    const isLast = index === part.lastScene
    const fadeOut = isLast ? 0 : frameAt(scenes[index]!.transitionSec)
    // The first scene is made from the frame on which it is entered.
    const made = place === 0 ? begin + part.skipped : begin
    const from = place === 0 ? part.startFrame - made : fadeIn
    const until = (isLast ? part.endFrame : frameAt(scenes[index + 1]!.startSec)) - made
    const { head, alone, tail } = cutScene(graph, picture, [
      { name: 'head', from: 0, until: fadeIn },
      { name: 'alone', from, until },
      { name: 'tail', from: until, until: until + fadeOut },
    ])
    if (head && fadingOut) {
      const fade = `xfade=transition=${changeBehind(index - 1)}:duration=${fixed(before!.transitionSec)}:offset=0`
      film.push(graph.apply([fadingOut, head], [fade, 'settb=1/30', 'setsar=1', 'format=yuv420p'], 'fade'))
    }
    if (alone) film.push(alone)
    fadingOut = tail
  })
  const join = film.length > 1 ? [`concat=n=${film.length}:v=1:a=0`, 'settb=1/30'] : []
  graph.chain(film, [...join, HD_COLORS, `setpts=PTS+${part.startFrame}`], [to])
}
