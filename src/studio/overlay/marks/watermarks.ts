/*
 * Paints two faint background ornaments from plain canvas paths, a globe and a map. Each sets its
 * own opacity and colours between a save and a restore, so nothing of them leaks into what is
 * drawn next.
 */
import { STAGE_WIDTH } from '../../../shared/index.ts'

/** A faint globe with a star, behind the headline. */
export function drawGlobeWatermark(
  ctx: CanvasRenderingContext2D,
  cx: number,
  cy: number,
  radius: number,
): void {
  const ellipse = (across: number, down: number): void => {
    ctx.beginPath()
    ctx.ellipse(cx, cy, across, down, 0, 0, 2 * Math.PI)
    ctx.stroke()
  }
  ctx.save()
  ctx.globalAlpha = 0.16
  ctx.strokeStyle = '#FFE135'
  ctx.lineWidth = 4
  ctx.setLineDash([12, 10])
  ellipse(radius, radius)

  // Back to solid lines, or the meridian, the parallel and the equator would be dashed like the
  // rim.
  ctx.setLineDash([])
  ctx.strokeStyle = '#FFFFFF'
  ctx.lineWidth = 3
  ellipse(0.56 * radius, radius)
  ellipse(radius, 0.38 * radius)
  ctx.beginPath()
  ctx.moveTo(cx - radius, cy)
  ctx.lineTo(cx + radius, cy)
  ctx.stroke()

  ctx.globalAlpha = 0.22
  ctx.fillStyle = '#FFE135'
  ctx.beginPath()
  // Ten corners, 36 degrees apart, alternate between the outer and the inner distance, which makes
  // five points. Corner 0 lies at -90 degrees, straight up; corner 1 at -54 degrees, closer in.
  // The first lineTo on the empty path merely sets the starting point.
  for (let corner = 0; corner < 10; corner += 1) {
    const angle = ((corner * 36 - 90) * Math.PI) / 180
    const distance = (corner % 2 === 0 ? 0.42 : 0.17) * radius
    ctx.lineTo(cx + distance * Math.cos(angle), cy + distance * Math.sin(angle))
  }
  ctx.fill()
  ctx.restore()
}

/** Centre and width in pixels of a 1080 pixel stage, height in pixels, centre height as a part of the map. */
const CONTINENTS: readonly [cx: number, atHeight: number, across: number, down: number, turn: number][] = [
  [180, 0.28, 145, 72, -0.2],
  [265, 0.68, 68, 95, 0.15],
  [640, 0.26, 245, 96, 0.08],
  [545, 0.62, 95, 110, -0.05],
  [925, 0.72, 92, 58, -0.22],
]

/** Faint continents across the whole stage. */
export function drawWorldMapWatermark(
  ctx: CanvasRenderingContext2D,
  topY: number,
  height: number,
  stageWidth = STAGE_WIDTH,
): void {
  const scale = stageWidth / 1080
  ctx.save()
  ctx.globalAlpha = 0.19
  ctx.fillStyle = '#93C5FD'
  for (const [cx, atHeight, across, down, turn] of CONTINENTS) {
    ctx.beginPath()
    // The stage width scales positions and widths but not the vertical radius: on a stage of 540
    // the first shape has its centre at 90 and radii of 72.5 and 72.
    ctx.ellipse(cx * scale, topY + atHeight * height, across * scale, down, turn, 0, 2 * Math.PI)
    ctx.fill()
  }
  ctx.restore()
}
