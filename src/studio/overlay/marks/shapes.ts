import type { StageRect } from '../../../shared/index.ts'

/** Starts a path of one rectangle with circular corners, no rounder than half its shorter side. */
export function drawRoundedRect(
  ctx: CanvasRenderingContext2D,
  { x, y, w, h }: StageRect,
  radius: number,
): void {
  ctx.beginPath()
  ctx.roundRect(x, y, w, h, Math.max(0, Math.min(radius, w / 2, h / 2)))
}

export interface BoxLook {
  fill: string
  border?: string
  borderWidth?: number
  shadow?: { color: string; blur: number; offsetY?: number }
}

/** A filled rounded box; its shadow lies under the fill only, never under the border. */
export function drawBox(ctx: CanvasRenderingContext2D, rect: StageRect, radius: number, look: BoxLook): void {
  ctx.save()
  drawRoundedRect(ctx, rect, radius)
  if (look.shadow) {
    ctx.shadowColor = look.shadow.color
    ctx.shadowBlur = look.shadow.blur
    ctx.shadowOffsetY = look.shadow.offsetY ?? 0
  }
  ctx.fillStyle = look.fill
  ctx.fill()
  if (look.border && look.borderWidth) {
    ctx.shadowColor = 'transparent'
    ctx.strokeStyle = look.border
    ctx.lineWidth = look.borderWidth
    ctx.stroke()
  }
  ctx.restore()
}

/** Opens a window in what is drawn so far, so that the footage shows through. */
export function clearRoundedCutout(
  ctx: CanvasRenderingContext2D,
  rect: StageRect,
  radius: number,
  borderColor: string,
  borderWidth = 5,
): void {
  ctx.save()
  drawRoundedRect(ctx, rect, radius)
  ctx.clip()
  // Two pixels more on each side, or the clip's soft edge would keep a rim.
  ctx.clearRect(rect.x - 2, rect.y - 2, rect.w + 4, rect.h + 4)
  ctx.restore()
  if (borderWidth > 0) strokeRoundedRect(ctx, rect, radius, borderColor, borderWidth)
}

/** The outline of a rounded box. */
export function strokeRoundedRect(
  ctx: CanvasRenderingContext2D,
  rect: StageRect,
  radius: number,
  color: string,
  width: number,
): void {
  ctx.save()
  drawRoundedRect(ctx, rect, radius)
  ctx.strokeStyle = color
  ctx.lineWidth = width
  ctx.stroke()
  ctx.restore()
}

/** Runs a drawing inside a rounded box: a bar along the edge of a card follows its corners. */
export function insideRoundedRect(
  ctx: CanvasRenderingContext2D,
  rect: StageRect,
  radius: number,
  draw: () => void,
): void {
  ctx.save()
  drawRoundedRect(ctx, rect, radius)
  ctx.clip()
  draw()
  ctx.restore()
}

/** A filled box with square corners. */
export function fillArea(
  ctx: CanvasRenderingContext2D,
  { x, y, w, h }: StageRect,
  fill: string | CanvasGradient,
): void {
  ctx.save()
  ctx.fillStyle = fill
  ctx.fillRect(x, y, w, h)
  ctx.restore()
}

/** A gradient from one row of the stage to another. */
export function verticalGradient(
  ctx: CanvasRenderingContext2D,
  fromY: number,
  toY: number,
  stops: readonly (readonly [at: number, color: string])[],
): CanvasGradient {
  const gradient = ctx.createLinearGradient(0, fromY, 0, toY)
  for (const [at, color] of stops) gradient.addColorStop(at, color)
  return gradient
}
