import { clamp } from '../../shared/index.ts'
import { numberOr } from '../filter-text.ts'
import type { SceneRenderInput } from '../job.ts'
import { wrapSeekSec } from './scene-timing.ts'

/** How a clip fills its scene. */
export type ClipTiming =
  /** Read from `seekSec` without end. */
  | { kind: 'loop'; seekSec: number }
  /** Read once; the last frame is held for the transition. */
  | { kind: 'straight'; seekSec: number; readSec: number }
  /** A short stretch, played slower by `slowdown`. */
  | { kind: 'slowed'; seekSec: number; readSec: number; slowdown: number }

/** How a clip that speaks for itself is read. Its sound comes from the same reading. */
export function planSoundbite(
  inSec: number,
  durSec: number,
  mediumSec: number,
): { seekSec: number; readSec: number; loops: boolean } {
  const seekSec = mediumSec > 0.25 ? clamp(inSec, 0, mediumSec - 0.25) : inSec
  const loops = mediumSec > 0 && durSec > mediumSec - seekSec + 0.25
  const wanted = durSec + 0.25
  const readSec = loops || mediumSec <= 0 ? wanted : Math.min(wanted, Math.max(0.25, mediumSec - seekSec))
  return { seekSec, readSec, loops }
}

/** How a clip under narration shows its stretch in exactly the scene's length. */
export function planBroll(input: SceneRenderInput, durSec: number): ClipTiming {
  const { scene, sliceInSec, sliceOutSec } = input
  const mediumSec = numberOr(input.primaryDuration, 0)
  const outSec = numberOr(scene.outSec, 0)
  const seekSec =
    sliceInSec === undefined
      ? wrapSeekSec(Math.max(0, numberOr(scene.inSec, 0)), mediumSec)
      : clamp(sliceInSec, 0, mediumSec - 0.25)
  const isBounded = sliceOutSec !== undefined || outSec > seekSec + 0.25
  const end =
    sliceOutSec === undefined
      ? Math.min(mediumSec, isBounded ? outSec : seekSec + durSec)
      : Math.max(seekSec + 0.25, Math.min(mediumSec, sliceOutSec))
  const available = Math.max(0.25, Math.min(mediumSec - seekSec, end - seekSec))

  if (durSec > available * 1.35 || (!isBounded && available < durSec - 0.04)) return { kind: 'loop', seekSec }
  if (available >= durSec - 0.04) return { kind: 'straight', seekSec, readSec: durSec }
  return { kind: 'slowed', seekSec, readSec: available, slowdown: durSec / available }
}
