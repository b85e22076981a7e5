import { clamp, type DelogoRect } from '../../shared/index.ts'
import { fixed, numberOr } from '../filter-text.ts'

const MAX_BOXES = 5
const SIGMA = 18

/** A damaged or missing side gets a default; the box always stays inside the picture. */
function fractionsOf(box: DelogoRect): { x: number; y: number; w: number; h: number } {
  const w = clamp(numberOr(box.w, 0) || 0.2, 0.05, 1)
  const h = clamp(numberOr(box.h, 0) || 0.08, 0.04, 1)
  return { x: clamp(numberOr(box.x, 0), 0, 1 - w), y: clamp(numberOr(box.y, 0), 0, 1 - h), w, h }
}

const evenDown = (pixels: number) => Math.floor(pixels / 2) * 2

/** The crop arguments and the place of a box, in pixels where the picture's size is known. */
function windowOf(box: DelogoRect, width: number, height: number): { crop: string; place: string } {
  const { x, y, w, h } = fractionsOf(box)
  if (width < 64 || height < 64) {
    const [left, top] = [fixed(x, 4), fixed(y, 4)]
    const size = `trunc(iw*${fixed(w, 4)}/2)*2:trunc(ih*${fixed(h, 4)}/2)*2`
    return { crop: `${size}:trunc(iw*${left}):trunc(ih*${top})`, place: `trunc(W*${left}):trunc(H*${top})` }
  }
  const side = (part: number, whole: number) =>
    Math.min(evenDown(whole), Math.max(16, evenDown(Math.round(part * whole))))
  const boxW = side(w, width)
  const boxH = side(h, height)
  const left = clamp(Math.round(x * width), 0, width - boxW)
  const top = clamp(Math.round(y * height), 0, height - boxH)
  return { crop: `${boxW}:${boxH}:${left}:${top}`, place: `${left}:${top}` }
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
  for (const [i, box] of (boxes ?? []).slice(0, MAX_BOXES).entries()) {
    const [base, copy, blurred, result] = ['base', 'copy', 'blur', 'done'].map(
      (part) => `${labelPrefix}_${part}_${i}`,
    )
    const { crop, place } = windowOf(box, width, height)
    lines.push(
      `[${outLabel}]split=2[${base}][${copy}]`,
      `[${copy}]crop=${crop},gblur=sigma=${SIGMA}[${blurred}]`,
      `[${base}][${blurred}]overlay=${place}:format=${overlayFormat}[${result}]`,
    )
    outLabel = result!
  }
  return { lines, outLabel }
}
