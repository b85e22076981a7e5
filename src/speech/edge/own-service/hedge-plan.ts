import { clamp } from '../../../shared/index.ts'

/*
 * A text may be asked for on several connections at once, because some hang; the first that brings sound wins.
 * How many depends on how often the service has dropped connections lately.
 */

export interface EdgeHedgePlan {
  /** Connections that are begun in any case. */
  width: number
  /** Between their beginnings. */
  staggerMs: number
  /** After so long without sound one more is begun; 0 for none. */
  tailHedgeMs: number
}

interface RunOutcome {
  ok?: boolean
  /** Another connection than the first one brought the sound. */
  hedgedWin?: boolean
  isPodDrop?: boolean
}

/** After so many runs the old ones count half. */
const REMEMBERED_RUNS = 24
const FEWEST_RUNS = 4

/** How the service has behaved towards all requests of this program. */
export class HedgeHealth {
  attempts = 0
  podDrops = 0
  hedgedWins = 0
  totalOk = 0
  totalErr = 0

  /** The share of runs that lost a connection; 0 until there are enough. */
  get dropRate(): number {
    return this.attempts >= FEWEST_RUNS ? this.podDrops / this.attempts : 0
  }

  record({ ok, hedgedWin, isPodDrop }: RunOutcome): void {
    if (this.attempts >= REMEMBERED_RUNS) {
      this.attempts = Math.floor(this.attempts / 2)
      this.podDrops = Math.floor(this.podDrops / 2)
    }
    this.attempts += 1
    if (ok) {
      this.totalOk += 1
      if (hedgedWin) this.hedgedWins += 1
    } else {
      this.totalErr += 1
      if (isPodDrop) this.podDrops += 1
    }
  }
}

/** The connections of one run: a fixed width, or what voice, number of the run and drop rate suggest. */
export function planHedge(
  run: number,
  voice: string,
  dropRate: number,
  fixedWidth?: number | 'adaptive',
): EdgeHedgePlan {
  if (typeof fixedWidth === 'number' && Number.isFinite(fixedWidth))
    return { width: clamp(Math.floor(fixedWidth), 1, 3), staggerMs: 110, tailHedgeMs: 0 }
  const isVietnamese = /^vi[-_]/i.test(voice)
  if (run >= 3 || dropRate >= 0.32) return { width: 3, staggerMs: 95, tailHedgeMs: 0 }
  if (run === 2 || (isVietnamese && dropRate >= 0.1)) return { width: 2, staggerMs: 110, tailHedgeMs: 0 }
  return { width: 1, staggerMs: 110, tailHedgeMs: isVietnamese ? 1350 : 2800 }
}
