import type { BackgroundPreset } from '../../shared/index.ts'

/**
 * How strongly each pixel of a row takes the motif's colour; undefined for a row without motif. The answer is
 * valid until the next call.
 */
export type RowWeights = (y: number) => Float64Array | undefined

/** The motif of a preset for a picture of this size: an equaliser, a strip of film, or three thin rings. */
export function motifWeights(width: number, height: number, preset: BackgroundPreset): RowWeights {
  if (preset.motif === 'soundwave_eq') return equaliser(width, height)
  if (preset.motif === 'film_strip') return filmStrip(width, height)
  const anchorX = width * (preset.motifAlign === 'left' ? 0.25 : preset.motifAlign === 'right' ? 0.75 : 0.5)
  return rings(width, height, anchorX)
}

function equaliser(width: number, height: number): RowWeights {
  const top = 0.65 * height
  const bottom = 0.94 * height
  const slot = Math.max(4, Math.round(0.026 * width))
  const barTops = Float64Array.from({ length: width }, (_, x) => {
    if (x % slot >= 0.62 * slot) return Number.POSITIVE_INFINITY
    const wave = Math.abs(Math.sin(0.72 * Math.floor(x / slot) + 0.35))
    return bottom - (bottom - top) * (0.28 + 0.68 * wave)
  })
  const weights = new Float64Array(width)
  return (y) => {
    if (y < top || y > bottom) return undefined
    for (let x = 0; x < width; x += 1) weights[x] = y >= barTops[x]! ? 0.24 : 0
    return weights
  }
}

function filmStrip(width: number, height: number): RowWeights {
  const top = 0.72 * height
  const bottom = 0.91 * height
  const band = bottom - top
  const pitch = Math.max(8, Math.round(0.045 * width))
  const edge = new Float64Array(width).fill(0.28)
  const holes = Float64Array.from({ length: width }, (_, x) => (x % pitch < 0.45 * pitch ? 0.28 : 0))
  return (y) => {
    const toEdge = Math.min(y - top, bottom - y)
    if (toEdge < 0) return undefined
    if (toEdge < 2) return edge
    return toEdge >= 0.08 * band && toEdge <= 0.2 * band ? holes : undefined
  }
}

function rings(width: number, height: number, anchorX: number): RowWeights {
  const radius = 0.3 * width
  const lines = [
    { radius, halfWidth: 2.2 },
    { radius: 0.72 * radius, halfWidth: 1.6 },
    { radius: 1.15 * radius, halfWidth: 1.8 },
  ]
  const weights = new Float64Array(width)
  return (y) => {
    const dy = y - 0.8 * height
    if (Math.abs(dy) >= 1.15 * radius + 1.8) return undefined
    weights.fill(0)
    for (const line of lines) {
      // Where the row crosses the line: from `near` to `far` on both sides of the centre.
      const far = Math.sqrt(Math.max(0, (line.radius + line.halfWidth) ** 2 - dy * dy))
      const near = Math.sqrt(Math.max(0, (line.radius - line.halfWidth) ** 2 - dy * dy))
      for (let x = Math.ceil(anchorX + near); x < anchorX + far; x += 1) weights[x] = 0.28
      for (let x = Math.max(0, Math.ceil(anchorX - far)); x < anchorX - near; x += 1) weights[x] = 0.28
    }
    return weights
  }
}
