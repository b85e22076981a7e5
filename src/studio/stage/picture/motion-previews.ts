import type { MotionStyle } from '../../../shared/index.ts'

/** A motion from one pose to another and back again, without end. */
export interface MotionPreview {
  from: string
  to: string
  /** One way. */
  seconds: number
}

/** Scaled about the centre; shifts are shares of the picture's own sides. */
const pose = (scale: number, x = 0, y = 0): string => `translate(${x}%, ${y}%) scale(${scale})`

const CALM: MotionPreview = { from: pose(1), to: pose(1.06, 0, -0.8), seconds: 7 }

const BY_STYLE: Partial<Record<MotionStyle, MotionPreview>> = {
  full_bleed_kenburns: { from: pose(1), to: pose(1.18, 0, -1.5), seconds: 7 },
  horizontal_pan: { from: pose(1.18, -4.5), to: pose(1.18, 4.5), seconds: 7 },
  punch_in: { from: pose(1.02), to: pose(1.14), seconds: 4.5 },
}

const FIRST_OF_PAIR: MotionPreview = { from: pose(1.02, -1.5), to: pose(1.1, 1.5), seconds: 6.5 }
const SECOND_OF_PAIR: MotionPreview = { from: pose(1.1, 1.5), to: pose(1.02, -1.5), seconds: 6.5 }

/** How the picture of a window moves. */
export function resolveMotionPreview(
  motionStyle: MotionStyle | undefined,
  pairedAs?: 'primary' | 'secondary',
): MotionPreview {
  if (pairedAs) return pairedAs === 'primary' ? FIRST_OF_PAIR : SECOND_OF_PAIR
  return (motionStyle && BY_STYLE[motionStyle]) ?? CALM
}
