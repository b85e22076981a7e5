import { clamp } from '../numbers.ts'
import type { FractionRect } from '../records/index.ts'

/**
 * The place that a box blurs, on the stage as in the MP4: never tiny, and always inside the picture. A damaged or
 * missing side gets a default.
 */
export function blurredPlace(box: FractionRect): FractionRect {
  const w = clamp(Number(box.w) || 0.2, 0.05, 1)
  const h = clamp(Number(box.h) || 0.08, 0.04, 1)
  return { x: clamp(Number(box.x) || 0, 0, 1 - w), y: clamp(Number(box.y) || 0, 0, 1 - h), w, h }
}

/** How far a box is blurred (the sigma of a Gauss curve), as a share of its shorter side: half of it leaves letters readable. */
export const BLUR_OF_BOX = 0.4
