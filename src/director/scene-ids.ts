let lastTime = 0

/**
 * The time in milliseconds, never the same twice in this process: scene ids are made from it, and two
 * scripts that are written at once must not share them.
 */
export function uniqueTime(): number {
  lastTime = Math.max(Date.now(), lastTime + 1)
  return lastTime
}
