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

const FADE_STEPS = 32

/** Lets what is drawn so far fade out from the bottom up. */
export function applyBottomToTopFadeMask(
  ctx: CanvasRenderingContext2D,
  width: number,
  height: number,
  background: Background,
): void {
  const mask = ctx.createLinearGradient(0, height, 0, 0)
  for (let step = 0; step <= FADE_STEPS; step += 1) {
    const at = step / FADE_STEPS
    const y = Math.round((1 - at) * (height - 1))
    mask.addColorStop(at, `rgba(0,0,0,${computeBottomToTopAlphaAtY(y, height, background).toFixed(4)})`)
  }
  ctx.save()
  ctx.globalCompositeOperation = 'destination-in'
  ctx.fillStyle = mask
  ctx.fillRect(0, 0, width, height)
  ctx.restore()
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

/** The deck drawn last. It depends on nothing but its key and the picture, and dragging a headline repaints it often. */
let finished: { canvas: HTMLCanvasElement; key: string; picture: OptionalPicture } | undefined

/** The finished backdrop as a canvas of its own; undefined while the user's own picture is still loading. */
function getFinishedDeck(
  width: number,
  height: number,
  background: Background,
  picture: OptionalPicture,
): HTMLCanvasElement | undefined {
  const key = JSON.stringify([width, height, isLoaded(picture), background])
  if (finished?.key === key && finished.picture === picture) return finished.canvas
  const canvas = finished?.canvas ?? document.createElement('canvas')
  finished = undefined
  canvas.width = width
  canvas.height = height
  const ctx = canvas.getContext('2d')
  if (!ctx || !drawBackdrop(ctx, width, height, background, picture)) return undefined
  applyBottomToTopFadeMask(ctx, width, height, background)
  finished = { canvas, key, picture }
  return canvas
}

/** Draws a project's backdrop with its fade over the whole canvas. */
export function drawBottomFadeBackgroundDeckOnCanvas(
  ctx: CanvasRenderingContext2D,
  width: number,
  height: number,
  background: Background,
  customBgImg?: OptionalPicture,
): void {
  const deck = getFinishedDeck(width, height, background, customBgImg)
  if (deck) ctx.drawImage(deck, 0, 0, width, height)
}
