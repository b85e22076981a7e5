import type { StageRect } from '../../../shared/index.ts'
import { toPageAddress } from '../../platform/index.ts'
import { drawRoundedRect } from './shapes.ts'

export type OptionalPicture = HTMLImageElement | null | undefined

/** Whether a picture can be drawn: a broken one counts as complete too, but has no width. */
export function isLoaded(picture: OptionalPicture): picture is HTMLImageElement {
  return Boolean(picture?.complete && picture.naturalWidth > 0)
}

/** Loads a picture that drawing can do without: null for no address and for one that fails. */
export async function loadOptionalHtmlImage(
  address: string | null | undefined,
): Promise<HTMLImageElement | null> {
  if (!address) return null
  const picture = new Image()
  // Without this, one picture of another origin would make the whole canvas unreadable.
  picture.crossOrigin = 'anonymous'
  return new Promise((resolve) => {
    picture.onload = () => resolve(picture)
    picture.onerror = () => resolve(null)
    picture.src = toPageAddress(address)
  })
}

/** Draws a picture centred in a box, as large as it fits without being squeezed. */
export function drawFitted(
  ctx: CanvasRenderingContext2D,
  picture: HTMLImageElement,
  { x, y, w, h }: StageRect,
): void {
  const scale = Math.min(w / picture.naturalWidth, h / picture.naturalHeight)
  const width = picture.naturalWidth * scale
  const height = picture.naturalHeight * scale
  ctx.drawImage(picture, x + (w - width) / 2, y + (h - height) / 2, width, height)
}

/** Draws the channel's logo in a square with rounded corners; nothing while there is no picture. */
export function drawOptionalLogoBadge(
  ctx: CanvasRenderingContext2D,
  picture: OptionalPicture,
  x: number,
  y: number,
  size = 64,
): void {
  if (!isLoaded(picture)) return
  const square = { x, y, w: size, h: size }
  ctx.save()
  drawRoundedRect(ctx, square, 16)
  ctx.clip()
  drawFitted(ctx, picture, square)
  ctx.restore()
}
