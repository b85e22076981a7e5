import { runChild } from './child-runner.ts'

/** How far the two clocks that name a start may lie apart. */
const CLOCK_GAP_MS = 10_000

/** Whether the process that began at this time still runs; its number may belong to another one since. */
export async function isStillRunning(processId: number, startedAt: number): Promise<boolean> {
  try {
    process.kill(processId, 0)
  } catch {
    return false // It has ended, or belongs to another user now.
  }
  const env = { ...process.env, LC_ALL: 'C' }
  const { code, stdout } = await runChild('ps', ['-o', 'lstart=', '-p', String(processId)], { env })
  const began = Date.parse(stdout.toString('latin1').trim())
  // Where nobody tells when it began, it counts as the same one.
  return code !== 0 || Number.isNaN(began) || Math.abs(began - startedAt) < CLOCK_GAP_MS
}
