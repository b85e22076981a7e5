import { clamp } from '../../shared/index.ts'

/** How a clip that speaks for itself is read. Its sound comes from the same reading. */
export function planSoundbite(
  inSec: number,
  durSec: number,
  mediumSec: number,
): { seekSec: number; readSec: number; loops: boolean } {
  const seekSec = mediumSec > 0.25 ? clamp(inSec, 0, mediumSec - 0.25) : inSec
  const loops = mediumSec > 0 && durSec > mediumSec - seekSec + 0.25
  const wanted = durSec + 0.25
  const readSec = loops || mediumSec <= 0 ? wanted : Math.min(wanted, Math.max(0.25, mediumSec - seekSec))
  return { seekSec, readSec, loops }
}
