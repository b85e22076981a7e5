import type { MotionStyle } from '../records/index.ts'

/*
 * How pictures move while their scene runs. The render writes these moves as expressions for ffmpeg, the stage sets
 * them from the play time.
 */

/** A value at the beginning of a scene and by how much it changes until the end. */
export type Ramp = readonly [from: number, change: number]

/** The camera's move over a photo: how close it is, and where it stands in the room that this leaves, from 0 to 1. */
export interface CameraMove {
  zoom: Ramp
  x: Ramp
  y: Ramp
  /** It starts and stops gently. */
  isGentle: boolean
}

const gentle = (zoom: Ramp, x: Ramp, y: Ramp): CameraMove => ({ zoom, x, y, isGentle: true })

const CALM_MOVES: readonly CameraMove[] = [
  gentle([1.04, 0.1], [0.5, 0], [0.42, 0]),
  gentle([1.1, 0.04], [0.2, 0.6], [0.45, 0]),
  gentle([1.14, -0.1], [0.5, 0], [0.42, 0]),
  gentle([1.1, 0.04], [0.8, -0.6], [0.45, 0]),
  gentle([1.08, 0.06], [0.35, 0.3], [0.66, -0.36]),
  gentle([1.14, -0.06], [0.65, -0.3], [0.3, 0.36]),
]
const PUNCH_IN: CameraMove = { zoom: [1, 0.16], x: [0.5, 0], y: [0.42, 0], isGentle: false }
const PANS = [gentle([1.12, 0.03], [0.12, 0.76], [0.42, 0]), gentle([1.12, 0.03], [0.88, -0.76], [0.42, 0])]

const inTurn = <T>(moves: readonly T[], index: number): T =>
  moves[((index % moves.length) + moves.length) % moves.length]!

/** The move of a scene's photo; neighbouring scenes move differently. */
export function resolveCameraMove(
  motionStyle: MotionStyle | string | undefined,
  sceneIndex: number,
): CameraMove {
  if (motionStyle === 'punch_in') return PUNCH_IN
  return inTurn(motionStyle === 'horizontal_pan' ? PANS : CALM_MOVES, sceneIndex)
}

/** The last frame of a move that lasts so long, at 30 frames a second. */
export const lastFrameOf = (seconds: number): number =>
  Math.max(15, Math.round(Math.max(0.5, seconds) * 30)) - 1

/** Where the camera stands at a moment of the scene's picture. */
export function resolveCameraPose(
  { zoom, x, y, isGentle }: CameraMove,
  offsetSec: number,
  pictureSec: number,
): { zoom: number; x: number; y: number } {
  const passed = Math.min(1, (Math.max(0, offsetSec) * 30) / lastFrameOf(pictureSec))
  const share = isGentle ? 0.5 - 0.5 * Math.cos(Math.PI * passed) : passed
  const at = ([from, change]: Ramp) => from + change * share
  return { zoom: at(zoom), x: at(x), y: at(y) }
}

/** How a window travels through the room that a larger clip leaves it, from 0 to 1. */
export interface Travel {
  from: number
  to: number
  /** Evenly to the end; there and gently back again; or from the middle once to each side. */
  way: 'once' | 'return' | 'sway'
}

export const STILL = (share: number): Travel => ({ from: share, to: share, way: 'once' })
export const FORWARD: Travel = { from: 0, to: 1, way: 'once' }
export const BACKWARD: Travel = { from: 1, to: 0, way: 'once' }

/** Where a travelling window is at a moment of the scene's picture. */
export function resolveTravel({ from, to, way }: Travel, offsetSec: number, pictureSec: number): number {
  const passed = Math.min(1, Math.max(0, offsetSec) / pictureSec)
  const turn = 2 * Math.PI * passed
  const share = { once: passed, return: 0.5 - 0.5 * Math.cos(turn), sway: 0.5 + 0.5 * Math.sin(turn) }[way]
  return from + (to - from) * share
}
