import type { BackgroundPreset } from '../../../shared/index.ts'
import {
  drawCandlestickChart,
  drawChevronSpeed,
  drawCircuitHex,
  drawDiagonalHazard,
  drawEcgPulse,
  drawSoundwaveEq,
} from './line-motifs.ts'
import { createPen, hexToRgba, type MotifPen, TRANSPARENT } from './pen.ts'
import {
  drawCrosshairHud,
  drawGlobeHud,
  drawRadarRings,
  drawScalesShield,
  drawStarburstAward,
  drawVortexWeather,
} from './round-motifs.ts'
import {
  drawFilmStrip,
  drawMinimalStudio,
  drawSkylineGrid,
  drawSpotlightBokeh,
  drawStadiumRays,
  drawWorldMapDots,
} from './scene-motifs.ts'

/** Painter of each motif, and the size of those that fill less than the usual circle. */
const MOTIFS = new Map<string, [draw: (pen: MotifPen) => void, size?: number]>([
  ['globe_hud', [drawGlobeHud]],
  ['world_map_dots', [drawWorldMapDots]],
  ['radar_rings', [drawRadarRings, 0.92]],
  ['candlestick_chart', [drawCandlestickChart]],
  ['circuit_hex', [drawCircuitHex]],
  ['scales_shield', [drawScalesShield, 0.85]],
  ['stadium_rays', [drawStadiumRays]],
  ['spotlight_bokeh', [drawSpotlightBokeh]],
  ['vortex_weather', [drawVortexWeather, 0.95]],
  ['skyline_grid', [drawSkylineGrid]],
  ['diagonal_hazard', [drawDiagonalHazard]],
  ['soundwave_eq', [drawSoundwaveEq]],
  ['crosshair_hud', [drawCrosshairHud]],
  ['chevron_speed', [drawChevronSpeed]],
  ['film_strip', [drawFilmStrip]],
  ['ecg_pulse', [drawEcgPulse]],
  ['starburst_award', [drawStarburstAward]],
  ['minimal_studio', [drawMinimalStudio]],
])

/** Where a motif has its centre across the area. */
export function resolveAnchorX(motifAlign: BackgroundPreset['motifAlign'], width: number): number {
  return width * (motifAlign === 'left' ? 0.25 : motifAlign === 'right' ? 0.75 : 0.5)
}

/** A ready-made backdrop without its fade: opaque from edge to edge. */
export function drawPresetBaseAndMotif(
  ctx: CanvasRenderingContext2D,
  width: number,
  height: number,
  preset: BackgroundPreset,
): void {
  const cx = resolveAnchorX(preset.motifAlign, width)
  const pen = createPen(ctx, { width, height, cx, cy: 0.8 * height, r: 0.3 * width, preset })
  ctx.save()
  const base = ctx.createLinearGradient(0, height, 0, 0)
  base.addColorStop(0, preset.baseBottomHex)
  base.addColorStop(0.42, preset.midToneHex)
  ctx.fillStyle = base
  ctx.fillRect(0, 0, width, height)

  // The glow lies on the side that the motif leaves free.
  const glowX = width * (preset.motifAlign === 'left' ? 0.72 : preset.motifAlign === 'right' ? 0.28 : 0.5)
  ctx.fillStyle = pen.glow(glowX, 0.84 * height, 0.05 * width, 0.68 * width, [
    [0, pen.rim(0.36)],
    [0.55, pen.accent(0.14)],
    [1, TRANSPARENT],
  ])
  ctx.fillRect(0, 0, width, height)
  drawDeckTexture(ctx, width, height, preset)

  const [draw, size = 1] = MOTIFS.get(preset.motif) ?? [drawMinimalStudio]
  draw({ ...pen, r: pen.r * size })

  const edge = ctx.createLinearGradient(0, height - 12, 0, height)
  edge.addColorStop(0, TRANSPARENT)
  edge.addColorStop(1, pen.rim(0.45))
  ctx.fillStyle = edge
  const edgeHeight = Math.max(8, 0.015 * height)
  ctx.fillRect(0, height - edgeHeight, width, edgeHeight)
  ctx.restore()
}

/** The fine pattern over the lower two thirds of a backdrop. */
export function drawDeckTexture(
  ctx: CanvasRenderingContext2D,
  width: number,
  height: number,
  { texture, accentMotifHex }: BackgroundPreset,
): void {
  const startY = Math.floor(0.34 * height)
  const accent = (alpha: number): string => hexToRgba(accentMotifHex, alpha)
  ctx.beginPath()
  switch (texture) {
    case 'scanlines': {
      const step = Math.max(4, Math.round(0.0045 * height))
      const thickness = Math.max(1, Math.round(0.75 * step))
      for (let y = startY; y < height; y += 2 * step) ctx.rect(0, y, width, thickness)
      ctx.fillStyle = 'rgba(0,0,0,0.22)'
      ctx.fill()
      break
    }
    case 'dots': {
      const gap = Math.max(14, Math.round(0.024 * width))
      const radius = Math.max(1, 0.0018 * width)
      for (let y = startY; y < height; y += gap) {
        for (let x = gap / 2; x < width; x += gap) {
          ctx.moveTo(x + radius, y)
          ctx.arc(x, y, radius, 0, 2 * Math.PI)
        }
      }
      ctx.fillStyle = accent(0.14)
      ctx.fill()
      break
    }
    case 'grid': {
      const gap = Math.max(24, Math.round(0.055 * width))
      for (let x = 0; x <= width; x += gap) addLine(ctx, x, startY, x, height)
      for (let y = startY; y <= height; y += gap) addLine(ctx, 0, y, width, y)
      ctx.strokeStyle = accent(0.12)
      ctx.lineWidth = Math.max(1, 0.0012 * width)
      ctx.stroke()
      break
    }
    case 'diagonal': {
      const gap = Math.max(20, Math.round(0.036 * width))
      for (let x = -height; x < width + height; x += gap) addLine(ctx, x, height, x + 0.55 * height, startY)
      ctx.strokeStyle = accent(0.1)
      ctx.lineWidth = Math.max(1, 0.0022 * width)
      ctx.stroke()
      break
    }
  }
}

function addLine(
  ctx: CanvasRenderingContext2D,
  fromX: number,
  fromY: number,
  toX: number,
  toY: number,
): void {
  ctx.moveTo(fromX, fromY)
  ctx.lineTo(toX, toY)
}
