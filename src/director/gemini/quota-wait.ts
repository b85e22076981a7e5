import { setTimeout as wait } from 'node:timers/promises'

const UNNAMED_WAIT_MS = 20_000
const LONGEST_WAIT_MS = 60_000

const UNIT_MS: Readonly<Record<string, number>> = { h: 3_600_000, m: 60_000, s: 1000, ms: 1 }

/** How long the service wants a refused key to rest: "Please retry in 1m2.5s." */
function restNamedIn(message: string): number | undefined {
  const [, rest] = /retry in ((?:[\d.]+(?:ms|[hms]))+)/i.exec(message) ?? []
  if (!rest) return undefined
  const parts = [...rest.toLowerCase().matchAll(/([\d.]+)(ms|[hms])/g)]
  return parts.reduce((sum, [, count, unit]) => sum + Number(count) * UNIT_MS[unit!]!, 0)
}

/** When a key that is used up may be asked again, on the clock of `performance`; nothing when that takes too long. */
export function restEndOf(message: string): number | undefined {
  const restMs = restNamedIn(message) ?? UNNAMED_WAIT_MS
  return restMs <= LONGEST_WAIT_MS ? performance.now() + restMs : undefined
}

/** How all scripts wait for keys that are used up. */
export class QuotaWait {
  /** A wait was in vain, and no script has succeeded since: nobody waits now. */
  isVain = false
  readonly #awaited = new Set<string>()

  /** Waits for the first of these keys that may be asked again. Scripts that wait at once take different ones. */
  async forFirst(restEnds: ReadonlyMap<string, number>, signal: AbortSignal): Promise<string | undefined> {
    const inTurn = [...restEnds].sort(([, one], [, other]) => one - other)
    const first = inTurn.find(([key]) => !this.#awaited.has(key)) ?? inTurn[0]
    if (!first || this.isVain) return undefined
    const [key, restEnd] = first
    this.#awaited.add(key)
    try {
      await wait(Math.max(0, restEnd - performance.now()), undefined, { signal })
    } finally {
      this.#awaited.delete(key)
    }
    return key
  }
}
