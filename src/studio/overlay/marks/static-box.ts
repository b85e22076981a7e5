import type { StageRect } from '../../../shared/index.ts'

/** The place of a box that the user moves, in percent of the stage. */
export interface OverlayBoxBounds {
  centerXPct: number
  centerYPct: number
  widthPct: number
  heightPct: number
}

interface Size {
  width: number
  height: number
}

/** A box around its centre, kept inside the stage; one that is too large keeps its left and upper margin. */
export function placeBox(
  centerPercent: { xPercent: number; yPercent: number },
  box: Size,
  stage: Size,
  margin: number,
): StageRect {
  const start = (percent: number, size: number, whole: number): number =>
    Math.max(margin, Math.min(whole - size - margin, (percent / 100) * whole - size / 2))
  return {
    x: start(centerPercent.xPercent, box.width, stage.width),
    y: start(centerPercent.yPercent, box.height, stage.height),
    w: box.width,
    h: box.height,
  }
}

/** The place of a box in percent of the stage. */
export function toBounds(
  { x, y, w, h }: StageRect,
  stageWidth: number,
  stageHeight: number,
): OverlayBoxBounds {
  return {
    centerXPct: ((x + w / 2) / stageWidth) * 100,
    centerYPct: ((y + h / 2) / stageHeight) * 100,
    widthPct: (w / stageWidth) * 100,
    heightPct: (h / stageHeight) * 100,
  }
}
