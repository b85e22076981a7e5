import type { StageRect } from '../../../shared/index.ts'
import { BADGE_FONTS, PILL_FONTS, SLANTED_BADGE_FONTS } from '../text/fonts.ts'
import { lettersOn } from './colours.ts'
import { drawBox } from './shapes.ts'

export interface PillLook {
  fill: string
  text: string
  border?: string
}

export interface PillSize {
  fontSize?: number
  padX?: number
  padY?: number
  /** The given x is the pill's right edge. */
  rightAligned?: boolean
}

const pillFont = (fontSize: number) => `800 ${fontSize}px ${PILL_FONTS}`

/** How wide a fully rounded badge is. */
export function measurePillBadge(
  ctx: CanvasRenderingContext2D,
  text: string,
  { fontSize = 30, padX = 28 }: PillSize = {},
): number {
  ctx.save()
  ctx.font = pillFont(fontSize)
  const { width } = ctx.measureText(text)
  ctx.restore()
  return width + 2 * padX
}

/** A fully rounded badge; answers its rectangle. */
export function drawPillBadge(
  ctx: CanvasRenderingContext2D,
  text: string,
  x: number,
  y: number,
  look: PillLook,
  { fontSize = 30, padX = 28, padY = 14, rightAligned = false }: PillSize = {},
): StageRect {
  ctx.save()
  ctx.font = pillFont(fontSize)
  const w = ctx.measureText(text).width + 2 * padX
  const h = fontSize + 2 * padY
  const rect = { x: rightAligned ? x - w : x, y, w, h }
  drawBox(ctx, rect, h / 2, { fill: look.fill, border: look.border, borderWidth: 2.5 })
  ctx.fillStyle = lettersOn(look.fill, look.text)
  ctx.textAlign = 'left'
  ctx.textBaseline = 'middle'
  ctx.fillText(text, rect.x + padX, y + h / 2 + 1)
  ctx.restore()
  return rect
}

const SLANT = 14

/** A badge with slanted sides; answers its rectangle. */
export function drawSkewedDateBadge(
  ctx: CanvasRenderingContext2D,
  text: string,
  x: number,
  y: number,
  look: PillLook = { fill: '#DC2626', text: '#FFFFFF' },
  fontSize = 26,
): StageRect {
  ctx.save()
  ctx.font = `900 ${fontSize}px ${SLANTED_BADGE_FONTS}`
  const textWidth = ctx.measureText(text).width
  const w = Math.max(180, textWidth + 44)
  const h = fontSize + 20
  ctx.beginPath()
  ctx.moveTo(x + SLANT, y)
  ctx.lineTo(x + w + SLANT, y)
  ctx.lineTo(x + w, y + h)
  ctx.lineTo(x, y + h)
  ctx.closePath()
  ctx.shadowColor = 'rgba(0,0,0,0.45)'
  ctx.shadowBlur = 10
  ctx.fillStyle = look.fill
  ctx.fill()
  ctx.shadowColor = 'transparent'
  ctx.fillStyle = lettersOn(look.fill, look.text)
  ctx.textAlign = 'left'
  ctx.textBaseline = 'middle'
  // A short text stands in the middle of the least width.
  ctx.fillText(text, x + (w - textWidth) / 2, y + h / 2 + 1)
  ctx.restore()
  return { x, y, w: w + SLANT, h }
}

export interface LabelStyle {
  color: string
  fontSize: number
  weight?: 800 | 900
  align?: 'left' | 'center' | 'right'
  fonts?: string
}

const labelFont = ({ fontSize, weight = 900, fonts = BADGE_FONTS }: Omit<LabelStyle, 'color'>) =>
  `${weight} ${fontSize}px ${fonts}`

/** How wide a word or line without a box is. */
export function measureLabel(
  ctx: CanvasRenderingContext2D,
  text: string,
  style: Omit<LabelStyle, 'color'>,
): number {
  ctx.save()
  ctx.font = labelFont(style)
  const { width } = ctx.measureText(text)
  ctx.restore()
  return width
}

/** The size of letters at which a line so wide has room: its own, or a smaller one that can still be read. */
export const sizeToFit = (fontSize: number, width: number, room: number): number =>
  Math.max(Math.round(0.7 * fontSize), Math.floor(fontSize * Math.min(1, room / width)))

/** A word or line without a box, centred on a height; answers its width. */
export function drawLabel(
  ctx: CanvasRenderingContext2D,
  text: string,
  x: number,
  middleY: number,
  style: LabelStyle,
): number {
  ctx.save()
  ctx.font = labelFont(style)
  ctx.fillStyle = style.color
  ctx.textAlign = style.align ?? 'left'
  ctx.textBaseline = 'middle'
  ctx.fillText(text, x, middleY)
  const { width } = ctx.measureText(text)
  ctx.restore()
  return width
}
