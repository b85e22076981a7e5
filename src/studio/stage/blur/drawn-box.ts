import type { FractionRect } from '../../../shared/index.ts'
import { clamp, roundToDecimals } from '../../../shared/index.ts'

/** A place on the stage, in fractions of its width and height. */
export interface StagePoint {
  x: number
  y: number
}

/** Smaller boxes are slips of the mouse. */
const LEAST = { w: 0.03, h: 0.02 }

/** The point under the mouse, held inside the element as it is displayed. */
export function getNormalizedCoords(
  { clientX, clientY }: { clientX: number; clientY: number },
  { left, top, width, height }: Pick<DOMRect, 'left' | 'top' | 'width' | 'height'>,
): StagePoint {
  if (!(width > 0 && height > 0)) return { x: 0, y: 0 }
  return { x: clamp((clientX - left) / width, 0, 1), y: clamp((clientY - top) / height, 0, 1) }
}

/** The rectangle between two points, whichever came first. */
export const boxBetween = (one: StagePoint, other: StagePoint): FractionRect => ({
  x: Math.min(one.x, other.x),
  y: Math.min(one.y, other.y),
  w: Math.abs(one.x - other.x),
  h: Math.abs(one.y - other.y),
})

/** A drawn rectangle as it is stored; nothing when it is too small. */
export function finishBox(drawn: FractionRect): FractionRect | undefined {
  const round = (value: number) => roundToDecimals(value, 3)
  const box = { x: round(drawn.x), y: round(drawn.y), w: round(drawn.w), h: round(drawn.h) }
  return box.w > LEAST.w && box.h > LEAST.h ? box : undefined
}
