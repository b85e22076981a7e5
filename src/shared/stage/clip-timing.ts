import { clamp, finiteOr } from '../numbers.ts'
import type { MediaStretch, Scene } from '../records/index.ts'

/** How a clip fills its scene. */
export type ClipPlan =
  /** Played from `seekSec` without end: after the clip's end from its beginning. */
  | { kind: 'loop'; seekSec: number }
  /** Played once; the last frame is held for the transition. */
  | { kind: 'straight'; seekSec: number; readSec: number }
  /** A short stretch, played slower by `slowdown`. */
  | { kind: 'slowed'; seekSec: number; readSec: number; slowdown: number }

/** A clip under narration, and the stretch of it that a scene shows. */
export interface BrollClip {
  scene: Pick<Scene, 'inSec' | 'outSec'>
  /** Seconds. */
  primaryDuration?: number
  /** The scene's share of a clip that several scenes use. */
  sliceInSec?: number
  sliceOutSec?: number
  /** What she left of the clip around that share: nothing else is shown, so that a short one is slowed and never repeats. */
  left?: MediaStretch | undefined
}

/** How much later a clip begins in the second half of a split when both halves show it, in seconds. */
export const SECOND_HALF_LEAD_SEC = {
  split_vertical_collage: 0.8,
  split_horizontal_async: 2.5,
  sales_split_shin: 1.5,
} as const

/** A second half is read a little longer than it is seen. */
const MARGIN_SEC = 0.1

/** Shorter clips are just repeated. */
const MIN_STRETCH_SEC = 1.2

/** Where to start reading a clip when the wanted moment lies beyond its end. */
export function wrapSeekSec(seek: number | undefined, length: number | undefined): number {
  const start = Math.max(0, finiteOr(seek, 0))
  const clip = finiteOr(length, 0)
  // The last 0.15 s of a file often decode to nothing.
  return clip <= 0.25 || start < clip - 0.15 ? start : start % Math.max(0.25, clip - 0.15)
}

/** How a clip under narration shows its stretch in exactly the scene's length. */
export function planBroll(
  { scene, primaryDuration, sliceInSec, sliceOutSec, left }: BrollClip,
  durSec: number,
): ClipPlan {
  const mediumSec = finiteOr(primaryDuration, 0)
  const outSec = finiteOr(scene.outSec, 0)
  const seekSec =
    sliceInSec === undefined ? wrapSeekSec(scene.inSec, mediumSec) : clamp(sliceInSec, 0, mediumSec - 0.25)
  if (mediumSec <= MIN_STRETCH_SEC) return { kind: 'loop', seekSec }
  const isBounded = sliceOutSec !== undefined || outSec > seekSec + 0.25
  const end =
    sliceOutSec === undefined
      ? Math.min(mediumSec, isBounded ? outSec : seekSec + durSec)
      : Math.max(seekSec + 0.25, Math.min(mediumSec, sliceOutSec))
  const available = Math.max(0.25, Math.min(mediumSec - seekSec, end - seekSec))

  const repeats = durSec > available * 1.35 || (!isBounded && available < durSec - 0.04)
  if (repeats && !left) return { kind: 'loop', seekSec }
  if (available >= durSec - 0.04) return { kind: 'straight', seekSec, readSec: durSec }
  return { kind: 'slowed', seekSec, readSec: available, slowdown: durSec / available }
}

/**
 * Where a clip begins in the second half of a split, or as much earlier as what she left of it asks for; nothing where that
 * is too short, so that both halves show the same.
 */
export function seekSecondHalf(
  wishedSec: number,
  left: MediaStretch | undefined,
  pictureSec: number,
): number | undefined {
  if (!left) return wishedSec
  const lastSec = left.endSec - pictureSec - MARGIN_SEC
  return lastSec > left.startSec ? Math.min(wishedSec, lastSec) : undefined
}

/** How fast a clip is played, 1 as it was filmed. */
export const resolveClipSpeed = (plan: ClipPlan): number => (plan.kind === 'slowed' ? 1 / plan.slowdown : 1)

/** The moment of a clip that is seen at an offset into its scene. */
export function resolveClipMoment(plan: ClipPlan, offsetSec: number, clipSec: number): number {
  const momentSec = plan.seekSec + Math.max(0, offsetSec) * resolveClipSpeed(plan)
  if (!(clipSec > 0 && Number.isFinite(clipSec))) return momentSec
  // The very end of a file decodes to nothing, so stop one frame before it.
  return plan.kind === 'loop' ? momentSec % clipSec : Math.min(momentSec, Math.max(0, clipSec - 0.04))
}
