/** Room for the column of labels beside the lane, in pixels. */
export const LABEL_COLUMN_PX = 64
export const MIN_CLIP_PX = 44

/** How long the lane is: always past the end of the video, and never shorter than ten seconds. */
export function resolveLaneWidth(totalSec: number, pxPerSec: number): number {
  return Math.max(640, Math.ceil(Math.max(10, totalSec + 2) * pxPerSec) + 96)
}

/** The seconds at which the ruler has a mark. */
export function listRulerTicks(laneWidthPx: number, pxPerSec: number): number[] {
  const stepSec = pxPerSec >= 70 ? 1 : pxPerSec >= 32 ? 2 : 5
  const lastSec = Math.ceil(laneWidthPx / pxPerSec)
  return Array.from({ length: Math.floor(lastSec / stepSec) + 1 }, (_, index) => index * stepSec)
}

/** The zoom at which the whole video fits the visible width; the store keeps it within its limits. */
export function resolveFitZoom(visibleWidthPx: number, totalSec: number): number {
  const room = Math.max(360, (visibleWidthPx || 760) - LABEL_COLUMN_PX - 48)
  return Math.round(room / Math.max(4, totalSec))
}
