import { type FractionRect, type Scene, STAGE_HEIGHT, STAGE_WIDTH } from '../../../shared/index.ts'

const DEFAULT_BOX: FractionRect = { x: 0.34, y: 0.36, w: 0.34, h: 0.22 }

/** Each stroke: start, control point and end, in arms' lengths from the centre. */
const STROKES = [
  [-0.78, -0.72, -0.08, 0.04, 0.78, 0.74],
  [0.76, -0.75, 0.05, -0.02, -0.78, 0.75],
] as const

/** Crosses out a sensitive part of the picture with two brush strokes. */
export function drawRedXShield(
  ctx: CanvasRenderingContext2D,
  { redXRect }: Pick<Scene, 'redXRect'>,
  stageWidth = STAGE_WIDTH,
  stageHeight = STAGE_HEIGHT,
): void {
  const isWhole = redXRect && [redXRect.x, redXRect.y, redXRect.w, redXRect.h].every(Number.isFinite)
  const { x, y, w, h } = isWhole ? redXRect : DEFAULT_BOX
  const cx = (x + w / 2) * stageWidth
  const cy = (y + h / 2) * stageHeight
  const arm = Math.max(72, 0.45 * Math.min(w * stageWidth, h * stageHeight))
  const stroke = (color: string, width: number): void => {
    ctx.strokeStyle = color
    ctx.lineWidth = width
    for (const [fromX, fromY, overX, overY, toX, toY] of STROKES) {
      ctx.beginPath()
      ctx.moveTo(cx + fromX * arm, cy + fromY * arm)
      ctx.quadraticCurveTo(cx + overX * arm, cy + overY * arm, cx + toX * arm, cy + toY * arm)
      ctx.stroke()
    }
  }
  ctx.save()
  ctx.lineCap = 'round'
  ctx.lineJoin = 'round'
  ctx.shadowColor = 'rgba(0, 0, 0, 0.58)'
  ctx.shadowOffsetY = 5
  ctx.shadowBlur = 16
  stroke('#FFFFFF', 36)
  // The red strokes keep the shadow without its blur: a dark lower edge on the white.
  ctx.shadowBlur = 0
  stroke('#DC2626', 24)
  ctx.restore()
}
