import { clamp, type ElementOffset, type StageRect } from '../../shared/index.ts'
import { OVERLAY_ELEMENT_LABELS, type OverlayElementKey, type OverlayHitRegion } from './records.ts'

interface Size {
  width: number
  height: number
}

/** How far the user moved an element, in stage pixels. */
export function getOffsetPx(
  offset: Partial<ElementOffset> | null | undefined,
  stage: Size,
): { dx: number; dy: number } {
  const pixels = (percent: unknown, whole: number): number =>
    Math.round((clamp(Number(percent) || 0, -90, 90) / 100) * whole)
  return { dx: pixels(offset?.dxPct, stage.width), dy: pixels(offset?.dyPct, stage.height) }
}

/** The area that selects an element; none for one too small to be seen. */
export function toHitRegion(
  target: OverlayElementKey,
  { x, y, w, h }: StageRect,
  stage: Size,
): OverlayHitRegion | undefined {
  if (!(w > 4 && h > 4)) return undefined
  const xPct = clamp((x / stage.width) * 100, 0, 100)
  const yPct = clamp((y / stage.height) * 100, 0, 100)
  return {
    target,
    label: OVERLAY_ELEMENT_LABELS[target],
    xPct,
    yPct,
    // Always large enough for the mouse, even where that reaches past the edge.
    wPct: Math.max(2, Math.min((w / stage.width) * 100, 100 - xPct)),
    hPct: Math.max(1.5, Math.min((h / stage.height) * 100, 100 - yPct)),
  }
}
