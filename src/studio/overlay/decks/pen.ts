import { type BackgroundPreset, clamp } from '../../../shared/index.ts'

/** A deck colour with an opacity; digits that are missing or unreadable count as 0. */
export function hexToRgba(hex: string, alpha: number): string {
  const typed = hex.replace('#', '').trim()
  const digits = (typed.length === 3 ? typed.replace(/./g, '$&$&') : typed).padEnd(6, '0')
  const [red, green, blue] = [0, 2, 4].map((at) => Number.parseInt(digits.slice(at, at + 2), 16) || 0)
  return `rgba(${red}, ${green}, ${blue}, ${clamp(alpha, 0, 1).toFixed(4)})`
}

export type Point = readonly [x: number, y: number]

/** Where a motif is drawn, and with what. Lengths are pixels; `r` is the radius of a round motif. */
export interface MotifPen {
  ctx: CanvasRenderingContext2D
  width: number
  height: number
  cx: number
  cy: number
  r: number
  preset: BackgroundPreset
  accent(alpha: number): string
  rim(alpha: number): string
  /** A line through points; `closed` leads it back to the first. */
  line(points: readonly Point[], color: string, lineWidth: number, closed?: boolean): void
  /** A filled shape with straight sides. */
  shape(points: readonly Point[], fill: string | CanvasGradient): void
  ring(cx: number, cy: number, radius: number, color: string, lineWidth: number): void
  disc(cx: number, cy: number, radius: number, fill: string | CanvasGradient): void
  /** A glow around a point, from an inner to an outer radius. */
  glow(
    cx: number,
    cy: number,
    inner: number,
    outer: number,
    stops: readonly (readonly [at: number, color: string])[],
  ): CanvasGradient
}

export const TRANSPARENT = 'rgba(0,0,0,0)'

/** The pen with which a preset’s motif is drawn into an area. */
export function createPen(
  ctx: CanvasRenderingContext2D,
  area: Pick<MotifPen, 'width' | 'height' | 'cx' | 'cy' | 'r' | 'preset'>,
): MotifPen {
  const trace = (points: readonly Point[]): void => {
    ctx.beginPath()
    for (const [x, y] of points) ctx.lineTo(x, y)
  }
  return {
    ctx,
    ...area,
    accent: (alpha) => hexToRgba(area.preset.accentMotifHex, alpha),
    rim: (alpha) => hexToRgba(area.preset.rimGlowHex, alpha),
    line(points, color, lineWidth, closed = false) {
      trace(points)
      if (closed) ctx.closePath()
      ctx.strokeStyle = color
      ctx.lineWidth = lineWidth
      ctx.stroke()
    },
    shape(points, fill) {
      trace(points)
      ctx.fillStyle = fill
      ctx.fill()
    },
    ring(cx, cy, radius, color, lineWidth) {
      ctx.beginPath()
      ctx.arc(cx, cy, radius, 0, 2 * Math.PI)
      ctx.strokeStyle = color
      ctx.lineWidth = lineWidth
      ctx.stroke()
    },
    disc(cx, cy, radius, fill) {
      ctx.beginPath()
      ctx.arc(cx, cy, radius, 0, 2 * Math.PI)
      ctx.fillStyle = fill
      ctx.fill()
    },
    glow(cx, cy, inner, outer, stops) {
      const gradient = ctx.createRadialGradient(cx, cy, inner, cx, cy, outer)
      for (const [at, color] of stops) gradient.addColorStop(at, color)
      return gradient
    },
  }
}
