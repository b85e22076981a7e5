/*
 * Races the opening of the window, its load and a look for the bridge object against one shared
 * time limit. A failure on either side ends in the same catch, so a window that can't open gives 1
 * instead of an exception.
 */
import type { StudioWindow } from './platform/studio-window.ts'
import { getCurrentVersion } from './version.ts'

const SETTLE_MS = 300
const TIME_LIMIT_MS = 20_000

/** Reports whether the page came up with its bridge, as one line of output; answers the exit code. */
export async function runSmokeTestProbe(opening: Promise<StudioWindow>): Promise<number> {
  let timer: NodeJS.Timeout | undefined
  const late = new Promise<never>((_, reject) => {
    timer = setTimeout(() => reject(new Error('timeout')), TIME_LIMIT_MS)
  })
  const fail = (report: object) => {
    console.error(`SMOKE_TEST ${JSON.stringify({ passed: false, ...report })}`)
    return 1
  }
  try {
    const probe = async () => {
      const window = await opening
      await window.whenLoaded()
      await new Promise((resolve) => setTimeout(resolve, SETTLE_MS))
      return Boolean(await window.evaluate('typeof window.lumetraApi === "object"'))
    }
    // The race only stops the waiting: a probe that loses goes on running, and the window stays
    // the caller's to close.
    const passed = await Promise.race([probe(), late])
    console.log(
      `SMOKE_TEST ${JSON.stringify({ passed, platform: process.platform, version: getCurrentVersion() })}`,
    )
    return passed ? 0 : 1
  } catch (error) {
    const message = error instanceof Error ? error.message : String(error)
    return fail(message === 'timeout' ? { reason: 'timeout: the page did not load' } : { error: message })
  } finally {
    // A pending timer would hold the event loop open for the rest of the 20 seconds.
    clearTimeout(timer)
  }
}
