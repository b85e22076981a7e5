import type { PlaceRule } from '../../../ui/index.ts'

const NARROWEST = 330
const HIGHEST = 440
const LOWEST = 200
/** With less room below, the list opens upwards. */
const ENOUGH_BELOW = 240

/** Where the list of voices stands: wide enough for names, and on the side of its button that has room. */
export const computePosition: PlaceRule = (anchor, box, view) => {
  const width = Math.min(Math.max(anchor.right - anchor.left, NARROWEST), view.width - 24)
  const below = view.height - anchor.bottom - 14
  const above = anchor.top - 14
  const isAbove = below < ENOUGH_BELOW && above > below
  const maxHeight = Math.min(HIGHEST, Math.max(LOWEST, isAbove ? above : below))
  const height = Math.min(box.height, maxHeight)
  return {
    width,
    maxHeight,
    left: Math.max(12, Math.min(anchor.left, view.width - width - 12)),
    top: isAbove ? Math.max(10, anchor.top - height - 4) : anchor.bottom + 4,
  }
}

/** A turn of the wheel, slow enough to read names as they pass. */
export function wheelStep({ deltaMode, deltaY }: WheelEvent, list: HTMLElement): number {
  if (deltaMode === WheelEvent.DOM_DELTA_LINE) return deltaY * 16
  return deltaY * (deltaMode === WheelEvent.DOM_DELTA_PAGE ? 0.6 * list.clientHeight : 0.42)
}
