import { clamp, type DelogoRect, type FractionRect, roundToDecimals } from '../../shared/index.ts'

/* Turns the lines of text that Windows finds in some frames of a clip into the boxes of its subtitles. */

const LEAST_LINE = 0.01
/** Of the height of the searched part; what is taller is no line. */
const MOST_LINE = 0.98
const SAME_BAND = 0.04
const MOST_MARGIN = 0.03
const DECIMALS = 4

const middleOf = ({ y, h }: FractionRect) => y + h / 2
const mean = (values: number[]) => values.reduce((sum, value) => sum + value, 0) / values.length
const median = (values: number[]) => values.toSorted((a, b) => a - b)[Math.floor((values.length - 1) / 2)]!

/** The lines of a searched part in fractions of the whole frame, without what can't be a line. */
export function linesInFrame(found: unknown, region: FractionRect): FractionRect[] {
  const boxes: Partial<FractionRect>[] = Array.isArray(found) ? found : found ? [found] : []
  return boxes
    .map(({ x = 0, y = 0, w = 0, h = 0 }) => ({
      x: Number(x),
      y: region.y + Number(y) * region.h,
      w: Number(w),
      h: Number(h) * region.h,
    }))
    .filter(
      ({ x, w, h }) =>
        h >= LEAST_LINE && h <= MOST_LINE * region.h && x < region.x + region.w && x + w > region.x,
    )
}

/** The box of one band: as wide as the searched part, and wider where the text is. */
export function buildOcrBandRegion(
  band: readonly FractionRect[],
  place: number,
  region: FractionRect,
): DelogoRect {
  const centre = median(band.map(middleOf))
  const height = Math.max(LEAST_LINE, median(band.map(({ h }) => h)))
  const reach = height / 2 + Math.min(MOST_MARGIN, height * 0.3)
  const top = Math.max(region.y, centre - reach)
  const bottom = Math.min(region.y + region.h, 1, centre + reach)
  const left = Math.min(region.x, ...band.map(({ x }) => x))
  const right = Math.max(region.x + region.w, ...band.map(({ x, w }) => x + w))
  const round = (value: number) => roundToDecimals(value, DECIMALS)
  return {
    id: `wm-win-${place + 1}-${Date.now()}`,
    x: round(left),
    y: round(top),
    w: round(right - left),
    h: round(clamp(bottom - top, 0.008, region.h)),
  }
}

/** The boxes of the bands with the most lines; with several frames a band has to be seen twice. */
export function findBandBoxes(
  lines: readonly FractionRect[],
  frames: number,
  maxRegions: number,
  region: FractionRect,
): DelogoRect[] {
  const bands: FractionRect[][] = []
  for (const line of lines) {
    const band = bands.find((one) => Math.abs(mean(one.map(middleOf)) - middleOf(line)) <= SAME_BAND)
    if (band) band.push(line)
    else bands.push([line])
  }
  return bands
    .filter((band) => band.length >= (frames >= 3 ? 2 : 1))
    .sort((one, other) => other.length - one.length)
    .slice(0, maxRegions)
    .map((band, place) => buildOcrBandRegion(band, place, region))
}
