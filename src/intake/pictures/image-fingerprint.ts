import { stat } from 'node:fs/promises'
import { getFfmpegPath, runChild, shortRuns } from '../../host/index.ts'
import { pictureInput } from './picture-files.ts'

/*
 * A picture as 32 × 32 pixels, and from them what tells whether two pictures show the same and whether one is a
 * photo at all.
 */

export interface ImageFingerprint {
  fullHash: bigint
  center16x9Hash: bigint
  centerCropHash: bigint
  /** Eight shares each of red, green and blue. */
  colorHist: readonly number[]
  stdDev: number
  whiteRatio: number
  borderWhiteRatio: number
  meanChroma: number
  bimodalPaperRatio: number
}

const SIDE = 32
const PIXELS = SIDE * SIDE
const FRAME_BYTES = PIXELS * 3
const DECODE_TIMEOUT_MS = 5000
const MAX_REMEMBERED = 2000
const HISTOGRAM_LENGTH = 24

/** The 64 comparisons of neighbours in an 8 × 9 grid over a window of the luma picture; ends are exclusive. */
function computeGridDHash(
  luma: Uint8Array,
  rowStart: number,
  rowEnd: number,
  colStart = 0,
  colEnd = SIDE,
): bigint {
  const bands = (start: number, end: number, count: number) =>
    Array.from({ length: count }, (_, band) => {
      const edge = (index: number) => Math.floor(start + (index * (end - start)) / count)
      const from = edge(band)
      return [from, Math.max(from + 1, Math.min(SIDE, edge(band + 1)))] as const
    })
  const columns = bands(colStart, colEnd, 9)
  let hash = 0n
  let bit = 0n
  for (const [top, bottom] of bands(rowStart, rowEnd, 8)) {
    const cells = columns.map(([left, right]) => {
      let sum = 0
      for (let row = top; row < bottom; row += 1)
        for (let column = left; column < right; column += 1) sum += luma[row * SIDE + column] ?? 0
      return sum / ((bottom - top) * (right - left))
    })
    for (let column = 0; column < 8; column += 1) {
      if (cells[column]! > cells[column + 1]!) hash |= 1n << bit
      bit += 1n
    }
  }
  return hash
}

/** The number of bits in which two hashes differ. */
export function hammingDistance64(one: bigint, other: bigint): number {
  let count = 0
  for (let rest = BigInt.asUintN(64, one ^ other); rest > 0n; rest &= rest - 1n) count += 1
  return count
}

/** How much of two colour histograms is common: 0 to 1. */
export function computeColorHistogramSimilarity(one?: readonly number[], other?: readonly number[]): number {
  if (one?.length !== HISTOGRAM_LENGTH || other?.length !== HISTOGRAM_LENGTH) return 0
  return one.reduce((sum, share, index) => sum + Math.min(share, other[index]!), 0) / 3
}

/** The fingerprint of a picture of 32 × 32 pixels in packed RGB. */
export function fingerprintOfPixels(rgb: Uint8Array): ImageFingerprint {
  const luma = new Uint8Array(PIXELS)
  const histogram = new Array<number>(HISTOGRAM_LENGTH).fill(0)
  const count = { luma: 0, chroma: 0, white: 0, paperOrInk: 0, border: 0, whiteBorder: 0 }
  for (let pixel = 0; pixel < PIXELS; pixel += 1) {
    const [red = 0, green = 0, blue = 0] = rgb.subarray(pixel * 3, pixel * 3 + 3)
    const light = Math.round(0.299 * red + 0.587 * green + 0.114 * blue)
    const darkest = Math.min(red, green, blue)
    luma[pixel] = light
    for (const [channel, value] of [red, green, blue].entries())
      histogram[channel * 8 + (value >> 5)]! += 1 / PIXELS
    count.luma += light
    count.chroma += Math.max(red, green, blue) - darkest
    if (darkest >= 230) count.white += 1
    if (light >= 218 || light <= 65) count.paperOrInk += 1
    const [row, column] = [pixel >> 5, pixel & 31]
    if (row > 0 && row < SIDE - 1 && column > 0 && column < SIDE - 1) continue
    count.border += 1
    if (darkest >= 225) count.whiteBorder += 1
  }
  const mean = count.luma / PIXELS
  return {
    fullHash: computeGridDHash(luma, 0, SIDE),
    center16x9Hash: computeGridDHash(luma, 4, 28),
    centerCropHash: computeGridDHash(luma, 5, 27, 5, 27),
    colorHist: histogram,
    stdDev: Math.sqrt(luma.reduce((sum, light) => sum + (light - mean) ** 2, 0) / PIXELS),
    whiteRatio: count.white / PIXELS,
    borderWhiteRatio: count.whiteBorder / count.border,
    meanChroma: count.chroma / PIXELS,
    bimodalPaperRatio: count.paperOrInk / PIXELS,
  }
}

/** Whether a picture looks like a document, a scan or clip art. */
export function isLikelyDocumentOrClipart(picture: ImageFingerprint): boolean {
  const {
    whiteRatio: white,
    borderWhiteRatio: border,
    meanChroma: chroma,
    bimodalPaperRatio: paper,
  } = picture
  return (
    white >= 0.6 ||
    (white >= 0.44 && chroma <= 16) ||
    (paper >= 0.76 && white >= 0.4 && chroma <= 20) ||
    (border >= 0.72 && white >= 0.22 && chroma <= 12) ||
    (border >= 0.78 && white >= 0.34 && chroma <= 22)
  )
}

async function decode(path: string): Promise<ImageFingerprint | null> {
  const small = ['-frames:v', '1', '-vf', `scale=${SIDE}:${SIDE}:flags=area`, '-pix_fmt', 'rgb24']
  // One thread each: starting more takes longer than the picture.
  const single = ['-threads', '1', '-filter_threads', '1']
  const args = ['-v', 'error', '-nostdin', ...single, ...pictureInput(path), ...small, '-f', 'rawvideo', '-']
  const { code, stdout } = await shortRuns.run(() =>
    runChild(getFfmpegPath(), args, { timeoutMs: DECODE_TIMEOUT_MS }),
  )
  return code === 0 && stdout.length >= FRAME_BYTES ? fingerprintOfPixels(stdout) : null
}

const remembered = new Map<string, Promise<ImageFingerprint | null>>()

/** The fingerprint of a local picture, or null when it can't be read. Remembered until the file changes. */
export async function computeImageFingerprint(path: string): Promise<ImageFingerprint | null> {
  const status = path ? await stat(path).catch(() => undefined) : undefined
  if (!status?.isFile()) return null
  // A picture that moves to its place stays known.
  const key = [status.dev, status.ino, status.mtimeMs, status.size].join(':')
  const known = remembered.get(key)
  if (known) return known
  const oldest = remembered.keys().next()
  if (remembered.size >= MAX_REMEMBERED && !oldest.done) remembered.delete(oldest.value)
  const run = decode(path)
  remembered.set(key, run)
  // A failure may have been a busy machine's.
  if ((await run) === null) remembered.delete(key)
  return run
}
