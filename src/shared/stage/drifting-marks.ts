import { clamp, finiteOr } from '../numbers.ts'

/* A logo and a text that drift over the whole video and turn at its edges, on the stage as in the MP4. */

/** From edge to edge so many times a second, and how far on its way it begins. */
export interface Drift {
  rate: number
  start: number
}

const DRIFTS = {
  text: { across: { rate: 0.22, start: 0 }, down: { rate: 0.16, start: 0.35 } },
  logo: { across: { rate: 0.2, start: 0.5 }, down: { rate: 0.15, start: 0.85 } },
}

/** How a mark drifts at the speed that was chosen. */
export function resolveDrift(element: keyof typeof DRIFTS, speed: unknown): { across: Drift; down: Drift } {
  const factor = clamp(finiteOr(Number(speed), 0) || 1, 0.2, 4)
  const { across, down } = DRIFTS[element]
  const faster = ({ rate, start }: Drift): Drift => ({ rate: rate * factor, start })
  return { across: faster(across), down: faster(down) }
}

/** Where a mark stands at a moment, as a share of the room that it leaves: from 0 to 1 and back, and on. */
export const driftAt = ({ rate, start }: Drift, seconds: number): number =>
  1 - Math.abs(((seconds * rate + start) % 2) - 1)

/** An opacity in percent as a share, never invisible. */
export const resolveMarkOpacity = (percent: unknown): number =>
  clamp(finiteOr(Number(percent ?? 85), 85) / 100, 0.1, 1)
