import { useEffect, useRef } from 'react'
import type { StageRect } from '../../../shared/index.ts'
import type { Blur } from './compose-stage.ts'
import type { DrawablePicture, PictureFeed } from './picture-feed.ts'

/**
 * Stage pixels for each pixel of the canvas. A blur needs no more, and a filter of the page would blur at full size
 * whenever anything before it moves.
 */
const SHRINK = 8

const sizeOf = (picture: DrawablePicture) =>
  picture instanceof HTMLVideoElement
    ? { width: picture.videoWidth, height: picture.videoHeight }
    : { width: picture.naturalWidth, height: picture.naturalHeight }

/** Draws a picture so that it covers the canvas, with mirrored edges all around for the blur to take from. */
function drawWithMargin(
  ctx: CanvasRenderingContext2D,
  picture: DrawablePicture,
  { w, h }: Pick<StageRect, 'w' | 'h'>,
  margin: number,
): void {
  const { width, height } = sizeOf(picture)
  const scale = Math.max(w / width, h / height)
  const [cutW, cutH] = [w / scale, h / scale]
  const from = [(width - cutW) / 2, (height - cutH) / 2, cutW, cutH] as const
  ctx.drawImage(picture, ...from, margin, margin, w, h)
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

function drawBlurred(
  canvas: HTMLCanvasElement,
  sharp: HTMLCanvasElement,
  picture: DrawablePicture,
  { sigma, darkening }: Blur,
): void {
  const { width: w, height: h } = canvas
  const margin = Math.min(w, h, Math.ceil((3 * sigma) / SHRINK))
  sharp.width = w + 2 * margin
  sharp.height = h + 2 * margin
  const [from, to] = [sharp.getContext('2d'), canvas.getContext('2d')]
  if (!from || !to) return
  drawWithMargin(from, picture, { w, h }, margin)
  // Together the last two take the same amount from light and dark colours.
  const contrast = 1 + 2 * darkening
  to.filter = `blur(${sigma / SHRINK}px) brightness(${1 / contrast}) contrast(${contrast})`
  to.drawImage(sharp, -margin, -margin)
}

/** The scene's own picture, blurred as the render blurs it; `area` is the size of its place in stage pixels. */
export function BlurredPicture({
  feed,
  blur,
  area,
}: {
  feed: PictureFeed
  blur: Blur
  area: Pick<StageRect, 'w' | 'h'>
}) {
  const canvas = useRef<HTMLCanvasElement>(null)
  const width = Math.round(area.w / SHRINK)
  const height = Math.round(area.h / SHRINK)
  // biome-ignore lint/correctness/useExhaustiveDependencies: a new size empties the canvas
  useEffect(() => {
    const sharp = document.createElement('canvas')
    return feed.follow((picture) => canvas.current && drawBlurred(canvas.current, sharp, picture, blur))
  }, [feed, blur, width, height])
  return <canvas ref={canvas} width={width} height={height} className="stage-blur" />
}
