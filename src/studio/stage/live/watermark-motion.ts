import { clamp } from '../../../shared/index.ts'

/** Runs from 0 to 1 and back, and on. */
const swing = (x: number): number => 1 - Math.abs((x % 2) - 1)

/** Where a drifting element stands, as shares of the room that it leaves; the render moves it by the same rule. */
export function resolveDrift(
  element: 'text' | 'logo',
  seconds: number,
  speed: number,
): { across: number; down: number } {
  const t = seconds * clamp(Number(speed) || 1, 0.2, 4)
  return element === 'text'
    ? { across: swing(0.22 * t), down: swing(0.16 * t + 0.35) }
    : { across: swing(0.2 * t + 0.5), down: swing(0.15 * t + 0.85) }
}

/** An opacity in percent as the render reads it, from 0.1 to 1. */
export const resolveMarkOpacity = (percent: number | undefined): number =>
  clamp((percent ?? 85) / 100, 0.1, 1)
