import type { StageRect } from '../../../shared/index.ts'
import type { DrawablePicture } from './picture-feed.ts'

export const sizeOf = (picture: DrawablePicture) =>
  picture instanceof HTMLVideoElement
    ? { width: picture.videoWidth, height: picture.videoHeight }
    : { width: picture.naturalWidth, height: picture.naturalHeight }

/** Draws a part of a picture with mirrored edges all around, for the blur to take from. */
function drawWithMargin(
  ctx: CanvasRenderingContext2D,
  picture: DrawablePicture,
  part: StageRect,
  { w, h }: Pick<StageRect, 'w' | 'h'>,
  margin: number,
): void {
  ctx.imageSmoothingQuality = 'medium'
  ctx.drawImage(picture, part.x, part.y, part.w, part.h, margin, margin, w, h)
  for (const across of [-1, 0, 1]) {
    for (const down of [-1, 0, 1]) {
      if (across === 0 && down === 0) continue
      const [flipX, flipY] = [across === 0 ? 1 : -1, down === 0 ? 1 : -1]
      const x = margin + across * w + (across === 0 ? 0 : w)
      const y = margin + down * h + (down === 0 ? 0 : h)
      ctx.setTransform(flipX, 0, 0, flipY, x, y)
      ctx.drawImage(ctx.canvas, margin, margin, w, h, 0, 0, w, h)
      ctx.resetTransform()
    }
  }
}

/**
 * Fills a canvas with a part of a picture, blurred as ffmpeg blurs. `sigma` is in pixels of the canvas, `sharp` another
 * canvas to work on; further filters of the page may follow.
 */
export function drawBlurred(
  canvas: HTMLCanvasElement,
  sharp: HTMLCanvasElement,
  picture: DrawablePicture,
  part: StageRect,
  sigma: number,
  filters = '',
): void {
  const { width: w, height: h } = canvas
  const margin = Math.min(w, h, Math.ceil(3 * sigma))
  sharp.width = w + 2 * margin
  sharp.height = h + 2 * margin
  const [from, to] = [sharp.getContext('2d'), canvas.getContext('2d')]
  if (!from || !to) return
  drawWithMargin(from, picture, part, { w, h }, margin)
  to.filter = `blur(${sigma}px) ${filters}`
  to.drawImage(sharp, -margin, -margin)
}
