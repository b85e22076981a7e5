import type { MotionStyle } from '../records/index.ts'
import { ensureEvenInt } from './dimensions.ts'

/** Size of one media window over a custom backdrop, and where a pair of windows starts. */
export interface BodyWindowSize {
  fgW: number
  fgH: number
  splitPairW?: number
  splitPairH?: number
  splitOverlayX?: number
  splitOverlayY?: number
}

/** Pixels between the two windows of a side-by-side pair. */
const PAIR_GAP = 8

/** The media window of a body scene over a custom backdrop, in even stage pixels. */
export function resolveBodyWindowSizeForCustomBg(
  stage: { width: number; height: number; isLandscape: boolean },
  motionStyle: MotionStyle | string,
): BodyWindowSize {
  const { width, height, isLandscape } = stage
  // Portrait heights are designed on the 1920 pixel stage and shrink with the shape.
  const ofPortrait = (pixels: number) => ensureEvenInt((height * pixels) / 1920)

  if (motionStyle === 'split_vertical_collage') {
    if (!isLandscape) return { fgW: ensureEvenInt(width * 0.9), fgH: ofPortrait(400) }
    const fgW = ensureEvenInt(width * 0.44)
    const fgH = ensureEvenInt(height * 0.56)
    return { fgW, fgH, splitPairW: fgW, splitPairH: fgH }
  }
  if (motionStyle === 'split_horizontal_async') {
    const fgW = ensureEvenInt((width * 0.9 - PAIR_GAP) / 2)
    const fgH = isLandscape ? ensureEvenInt(height * 0.56) : ofPortrait(760)
    return {
      fgW,
      fgH,
      splitPairW: fgW,
      splitPairH: fgH,
      splitOverlayX: ensureEvenInt((width - (2 * fgW + PAIR_GAP)) / 2),
      splitOverlayY: isLandscape ? ensureEvenInt(height * 0.14) : ofPortrait(300),
    }
  }
  return isLandscape
    ? { fgW: ensureEvenInt(width * 0.72), fgH: ensureEvenInt(height * 0.58) }
    : { fgW: width, fgH: ofPortrait(780) }
}
