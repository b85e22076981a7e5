import { type ComponentProps, useEffect, useRef } from 'react'
import { BLUR_OF_BOX, type FractionRect, type StageRect } from '../../../shared/index.ts'
import type { Blur } from './compose-stage.ts'
import { drawBlurred, sizeOf } from './mirrored-blur.ts'
import type { DrawablePicture, PictureFeed } from './picture-feed.ts'

/**
 * Stage pixels for each pixel of the canvas. A blur needs no more, and a filter of the page would blur at full size
 * whenever anything before it moves.
 */
const SHRINK = 8

/** The middle of a picture that covers an area of this size. */
function findCover(picture: DrawablePicture, { w, h }: Pick<StageRect, 'w' | 'h'>): StageRect {
  const { width, height } = sizeOf(picture)
  const scale = Math.max(w / width, h / height)
  const [cutW, cutH] = [w / scale, h / scale]
  return { x: (width - cutW) / 2, y: (height - cutH) / 2, w: cutW, h: cutH }
}

/** The scene's own picture, blurred as the render blurs it; `area` is the size of its place in stage pixels. */
export function BlurredPicture({
  feed,
  blur: { sigma, darkening },
  area: { w, h },
}: {
  feed: PictureFeed
  blur: Blur
  area: Pick<StageRect, 'w' | 'h'>
}) {
  const canvas = useRef<HTMLCanvasElement>(null)
  useEffect(() => {
    const sharp = document.createElement('canvas')
    // Together the two take the same amount from light and dark colours.
    const contrast = 1 + 2 * darkening
    const tone = `brightness(${1 / contrast}) contrast(${contrast})`
    return feed.follow((picture) => {
      if (canvas.current)
        drawBlurred(canvas.current, sharp, picture, findCover(picture, { w, h }), sigma / SHRINK, tone)
    })
  }, [feed, sigma, darkening, w, h])
  return (
    <canvas
      ref={canvas}
      width={Math.round(w / SHRINK)}
      height={Math.round(h / SHRINK)}
      className="stage-blur"
    />
  )
}

/** The shorter side of a blurred place's canvas: nothing finer is left of it. */
const PLACE_PX = 24

/**
 * A place of a medium, blurred as the render blurs it; `ratio` is the medium's width by its height. A filter of the page
 * lets letters through where the medium is enlarged.
 */
export function BlurredPlace({
  feed,
  place: { x, y, w, h },
  ratio,
  ...rest
}: Omit<ComponentProps<'canvas'>, 'ref' | 'width' | 'height'> & {
  feed: PictureFeed
  place: FractionRect
  ratio: number
}) {
  const canvas = useRef<HTMLCanvasElement>(null)
  const shape = (w * ratio) / h
  const size = {
    width: Math.round(PLACE_PX * Math.max(1, shape)),
    height: Math.round(PLACE_PX / Math.min(1, shape)),
  }
  // biome-ignore lint/correctness/useExhaustiveDependencies: a new shape empties the canvas
  useEffect(() => {
    const sharp = document.createElement('canvas')
    return feed.follow((picture) => {
      const { width, height } = sizeOf(picture)
      const part = { x: x * width, y: y * height, w: w * width, h: h * height }
      if (canvas.current) drawBlurred(canvas.current, sharp, picture, part, BLUR_OF_BOX * PLACE_PX)
    })
  }, [feed, x, y, w, h, shape])
  return <canvas ref={canvas} {...size} {...rest} />
}
