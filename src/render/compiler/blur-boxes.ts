import { BLUR_OF_BOX, blurredPlace, clamp, type DelogoRect } from '../../shared/index.ts'
import { fixed, numberOr } from '../filter-text.ts'
import type { FilterGraph } from './filter-graph.ts'

const MAX_BOXES = 5
/** The pixels of a side whose length isn't known: too strong a blur hides all the same, too weak a one doesn't. */
const LARGE_SIDE = 2160
/** The filter takes no more. */
const MAX_SIGMA = 1024

const evenDown = (pixels: number) => Math.floor(pixels / 2) * 2

interface BlurredWindow {
  crop: string
  place: string
  /** Its shorter side in pixels. */
  side: number
}

/** The crop arguments and the place of a box, in pixels where the picture's size is known. */
function windowOf(box: DelogoRect, width: number, height: number): BlurredWindow {
  const { x, y, w, h } = blurredPlace(box)
  if (width < 64 || height < 64) {
    const [left, top] = [fixed(x, 4), fixed(y, 4)]
    const size = `trunc(iw*${fixed(w, 4)}/2)*2:trunc(ih*${fixed(h, 4)}/2)*2`
    return {
      crop: `${size}:trunc(iw*${left}):trunc(ih*${top})`,
      place: `trunc(W*${left}):trunc(H*${top})`,
      side: Math.min(w, h) * LARGE_SIDE,
    }
  }
  const side = (part: number, whole: number) =>
    Math.min(evenDown(whole), Math.max(16, evenDown(Math.round(part * whole))))
  const boxW = side(w, width)
  const boxH = side(h, height)
  const left = clamp(Math.round(x * width), 0, width - boxW)
  const top = clamp(Math.round(y * height), 0, height - boxH)
  return { crop: `${boxW}:${boxH}:${left}:${top}`, place: `${left}:${top}`, side: Math.min(boxW, boxH) }
}

/**
 * Filter lines that blur up to five boxes of a picture in place, and the label of the result.
 * `overlayFormat` keeps photos in RGB until their colours are converted.
 */
export function applyRectBlurFilters(
  inputLabel: string,
  boxes: readonly DelogoRect[] | undefined | null,
  frameWidth: number,
  frameHeight: number,
  labelPrefix: string,
  overlayFormat: 'yuv420' | 'gbrp' = 'yuv420',
): { lines: string[]; outLabel: string } {
  const lines: string[] = []
  let outLabel = inputLabel
  const width = Math.round(numberOr(frameWidth, 0))
  const height = Math.round(numberOr(frameHeight, 0))
  // Colours of half the size would be blurred twice as far.
  const colors = overlayFormat === 'yuv420' ? ',format=yuv444p' : ''
  for (const [i, box] of (boxes ?? []).slice(0, MAX_BOXES).entries()) {
    const [base, copy, blurred, result] = ['base', 'copy', 'blur', 'done'].map(
      (part) => `${labelPrefix}_${part}_${i}`,
    )
    const { crop, place, side } = windowOf(box, width, height)
    const sigma = fixed(Math.min(MAX_SIGMA, side * BLUR_OF_BOX), 1)
    lines.push(
      `[${outLabel}]split=2[${base}][${copy}]`,
      `[${copy}]crop=${crop}${colors},gblur=sigma=${sigma}:steps=4[${blurred}]`,
      `[${base}][${blurred}]overlay=${place}:format=${overlayFormat}[${result}]`,
    )
    outLabel = result!
  }
  return { lines, outLabel }
}

/** Blurs all boxes of a picture that is being composed, however many they are, and gives its new label. */
export function blurBoxes(
  graph: FilterGraph,
  label: string,
  boxes: readonly DelogoRect[] = [],
  { width = 0, height = 0 }: { width?: number; height?: number },
  overlayFormat?: 'yuv420' | 'gbrp',
): string {
  let current = label
  for (let first = 0; first < boxes.length; first += MAX_BOXES) {
    const group = boxes.slice(first, first + MAX_BOXES)
    const prefix = graph.newLabel('box')
    const { lines, outLabel } = applyRectBlurFilters(current, group, width, height, prefix, overlayFormat)
    graph.lines.push(...lines)
    current = outLabel
  }
  return current
}
