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

/** What all scripts know of the wait for a key: after one in vain nobody waits until a script succeeds. */
export interface QuotaWait {
  isVain: boolean
}

/** The keys that one script found used up, and when each may be asked again. */
export class UsedUpKeys {
  readonly #restedAt = new Map<string, number>()

  add(key: string, message: string): void {
    const restMs = restNamedIn(message) ?? UNNAMED_WAIT_MS
    if (restMs <= LONGEST_WAIT_MS) this.#restedAt.set(key, performance.now() + restMs)
  }

  /** The key that has rested first, once it has; nothing when all take too long. */
  async firstRested(signal: AbortSignal): Promise<string | undefined> {
    const [first] = [...this.#restedAt].sort(([, one], [, other]) => one - other)
    if (!first) return undefined
    const [key, restedAt] = first
    await wait(Math.max(0, restedAt - performance.now()), undefined, { signal })
    return key
  }
}
