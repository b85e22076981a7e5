import {
  clamp,
  computeBottomToTopAlphaAtY,
  finiteOr,
  getBackgroundPresetById,
  type OverlayBackgroundConfig,
} from '../../../shared/index.ts'
import { firstHexColour } from '../marks/colours.ts'
import { isLoaded, type OptionalPicture } from '../marks/pictures.ts'
import { hexToRgba } from './pen.ts'
import { drawPresetBaseAndMotif } from './preset-deck.ts'

type Background = Partial<OverlayBackgroundConfig>

/** Draws a picture over the whole area, cut at two sides where the shapes differ. */
export function drawCoverImage(
  ctx: CanvasRenderingContext2D,
  picture: HTMLImageElement,
  width: number,
  height: number,
): void {
  const scale = Math.max(width / picture.naturalWidth, height / picture.naturalHeight)
  const w = picture.naturalWidth * scale
  const h = picture.naturalHeight * scale
  ctx.drawImage(picture, (width - w) / 2, (height - h) / 2, w, h)
}

/** Draws the unfaded backdrop; false while the user's own picture is still loading. */
function drawBackdrop(
  ctx: CanvasRenderingContext2D,
  width: number,
  height: number,
  background: Background,
  picture: OptionalPicture,
): boolean {
  if (background.mode === 'solid_color') {
    const color = firstHexColour(background.solidColorHex, '#0F172A')!
    const fill = ctx.createLinearGradient(0, height, 0, 0)
    fill.addColorStop(0.55, color)
    fill.addColorStop(1, hexToRgba(color, 0.92))
    ctx.fillStyle = fill
    ctx.fillRect(0, 0, width, height)
    return true
  }
  if (background.mode === 'custom_media' && isLoaded(picture)) {
    drawCoverImage(ctx, picture, width, height)
    const dim = clamp(finiteOr(background.dimPercent, 0), 0, 85)
    ctx.fillStyle = `rgba(0,0,0,${(dim / 100).toFixed(3)})`
    ctx.fillRect(0, 0, width, height)
    return true
  }
  if (background.mode === 'custom_media' && background.customMediaPath?.trim()) return false
  drawPresetBaseAndMotif(ctx, width, height, getBackgroundPresetById(background.presetId))
  return true
}

/** The deck drawn last, without its fade: dragging a headline or a fade slider repaints it often. */
let finished: { canvas: HTMLCanvasElement; key: string; picture: OptionalPicture } | undefined

/** The unfaded backdrop as a canvas of its own; undefined while the user's own picture is still loading. */
function getFinishedDeck(
  width: number,
  height: number,
  background: Background,
  picture: OptionalPicture,
): HTMLCanvasElement | undefined {
  const { mode, presetId, customMediaPath, dimPercent, solidColorHex } = background
  const look = [mode, presetId, customMediaPath, dimPercent, solidColorHex]
  const key = JSON.stringify([width, height, isLoaded(picture), ...look])
  if (finished?.key === key && finished.picture === picture) return finished.canvas
  const canvas = finished?.canvas ?? document.createElement('canvas')
  finished = undefined
  canvas.width = width
  canvas.height = height
  const ctx = canvas.getContext('2d')
  if (!ctx || !drawBackdrop(ctx, width, height, background, picture)) return undefined
  finished = { canvas, key, picture }
  return canvas
}

/** Lines of the deck that share one opacity; more would show as bands. */
const STRIP_LINES = 2

/** Draws a project's backdrop with its fade over the whole canvas. */
export function drawBottomFadeBackgroundDeckOnCanvas(
  ctx: CanvasRenderingContext2D,
  width: number,
  height: number,
  background: Background,
  customBgImg?: OptionalPicture,
): void {
  const deck = getFinishedDeck(width, height, background, customBgImg)
  if (!deck) return
  // Strips cost no more than a plain copy of the deck; a gradient over all of it takes ten times as long.
  const alphaAt = (y: number) => computeBottomToTopAlphaAtY(y + STRIP_LINES / 2, height, background)
  ctx.save()
  for (let top = 0, bottom = 0; top < height; top = bottom) {
    const alpha = alphaAt(top)
    do bottom += STRIP_LINES
    while (bottom < height && alphaAt(bottom) === alpha)
    const lines = Math.min(bottom, height) - top
    ctx.globalAlpha = alpha
    if (alpha > 0) ctx.drawImage(deck, 0, top, width, lines, 0, top, width, lines)
  }
  ctx.restore()
}
