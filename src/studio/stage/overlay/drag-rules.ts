import { clamp, type ElementOffset } from '../../../shared/index.ts'
import type { OverlayHitRegion } from '../../overlay/index.ts'

/** How far the pointer has gone since its press, in percent of the stage as it stands on the screen. */
export interface Travel {
  x: number
  y: number
}

/** An element this close to the middle, in percent of the width, jumps into it. */
const CENTRE_PULL = 1.2

const toTenth = (value: number): number => Math.round(value * 10) / 10

const pullToCentre = (centre: number): number => (Math.abs(centre - 50) <= CENTRE_PULL ? 50 : centre)

/** Template elements that can be moved; a template's own logo stands still. */
const DRAGGABLE_TEMPLATE_KEYS: ReadonlySet<string> = new Set([
  'brand_source',
  'brand_channel',
  'brand_date',
  'breaking_tag',
  'scene_headline',
])

/** Whether an element of the template can be moved. */
export const isDraggableTemplateTarget = (target: string): boolean => DRAGGABLE_TEMPLATE_KEYS.has(target)

/** The offset of a template element that is dragged from where its region was; it stays inside the stage. */
export function dragElement(
  region: OverlayHitRegion,
  offset: ElementOffset,
  travel: Travel,
): { offset: ElementOffset; isCentred: boolean } {
  const inside = (start: number, size: number) => clamp(start, 0, Math.max(0, 100 - size))
  const homeX = region.xPct - offset.dxPct
  const homeY = region.yPct - offset.dyPct
  const centre = pullToCentre(inside(region.xPct + travel.x, region.wPct) + region.wPct / 2)
  const left = inside(centre - region.wPct / 2, region.wPct)
  const top = inside(region.yPct + travel.y, region.hPct)
  return { offset: { dxPct: toTenth(left - homeX), dyPct: toTenth(top - homeY) }, isCentred: centre === 50 }
}

/** Where a free element stands after a drag from its centre at the press. */
export function dragCentre(
  { centerXPct, centerYPct }: { centerXPct: number; centerYPct: number },
  travel: Travel,
): { posXPercent: number; posYPercent: number } {
  const x = pullToCentre(clamp(centerXPct + travel.x, 5, 95))
  return { posXPercent: toTenth(x), posYPercent: toTenth(clamp(centerYPct + travel.y, 5, 95)) }
}

/** The logo's width after a drag of its corner. */
export const dragLogoCorner = (scalePercent: number, { x }: Travel): number =>
  Math.round(clamp(scalePercent + x * 1.4, 4, 60))

/** The text's width after a drag of one of its sides; the other side follows, so the middle stays. */
export const dragTextSide = (boxWidthPercent: number, side: 'left' | 'right', { x }: Travel): number =>
  Math.round(clamp(boxWidthPercent + (side === 'right' ? x : -x) * 2, 15, 95))
