import { renameSync } from 'node:fs'

/* What another program has open can't be moved on Windows. The set-up asks here too, on an older Node. */

const RETRY_MS = 60

/** Whether a move was refused by what may pass, such as a virus scanner that reads the file. */
export const isHeld = (error) => ['EPERM', 'EACCES', 'EBUSY'].includes(error.code)

/** Moves a file or folder as soon as no other program holds it; everything else waits meanwhile. */
export function renameHeldSync(from, to, patienceMs = 500) {
  const pause = new Int32Array(new SharedArrayBuffer(4))
  for (let waited = 0; ; waited += RETRY_MS) {
    try {
      return renameSync(from, to)
    } catch (error) {
      if (waited >= patienceMs || !isHeld(error)) throw error
      Atomics.wait(pause, 0, 0, RETRY_MS)
    }
  }
}
