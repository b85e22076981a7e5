import type { MotifPen, Point } from './pen.ts'

// Diagrams, rhythms and directions.

/** Bars of an equaliser. */
export function drawSoundwaveEq({ ctx, width, cx, cy, r, accent, rim, line }: MotifPen): void {
  const span = 0.86 * width
  const start = (width - span) / 2
  const step = span / 34
  const barWidth = Math.max(2, 0.56 * step)
  for (let bar = 0; bar < 34; bar += 1) {
    const x = start + bar * step
    const envelope = Math.max(0.25, 1 - (0.55 * Math.abs(x - cx)) / (0.55 * width))
    const wave = 0.65 * Math.abs(Math.sin(0.68 * bar + 0.4)) + 0.35 * Math.abs(Math.cos(0.35 * bar))
    const height = r * (0.24 + wave * 0.92) * envelope
    const top = cy + 0.48 * r - height
    ctx.fillStyle = bar % 4 === 0 ? rim(0.36) : accent(0.36)
    ctx.fillRect(x, top, barWidth, height)
    ctx.fillStyle = accent(0.72)
    ctx.fillRect(x, top - Math.max(3, 0.55 * barWidth), barWidth, Math.max(2, 0.35 * barWidth))
  }
  const baseY = cy + 0.5 * r
  line(
    [
      [start, baseY],
      [start + span, baseY],
    ],
    accent(0.32),
    Math.max(1, 0.002 * width),
  )
}

/** Arrows and lines of speed, pointing away from the motif’s side. */
export function drawChevronSpeed({ width, height, cx, cy, r, accent, rim, line }: MotifPen): void {
  const direction = cx > 0.52 * width ? -1 : 1
  for (let chevron = 0; chevron < 6; chevron += 1) {
    const x = (direction === 1 ? 0.08 : 0.92) * width + direction * chevron * 0.145 * width
    const color = (chevron % 2 === 0 ? accent : rim)(Math.max(0.12, 0.48 - 0.055 * chevron))
    const points: Point[] = [
      [x, cy - 0.475 * r],
      [x + direction * 0.42 * r, cy],
      [x, cy + 0.475 * r],
    ]
    line(points, color, Math.max(2.5, 0.065 * r))
  }
  for (let row = 0; row < 5; row += 1) {
    const y = cy - 0.62 * r + row * 0.31 * r
    line(
      [
        [0.04 * width, y],
        [0.96 * width, y],
      ],
      accent(0.25),
      Math.max(1, 0.0018 * height),
    )
  }
}

/** Points of a heartbeat: part of the width, and height in amplitudes above the base line. */
// biome-ignore format: one beat a line
const HEARTBEAT: readonly Point[] = [
  [0, 0], [0.14, 0], [0.18, -0.14], [0.21, 0.09], [0.24, -0.68], [0.27, 0.36], [0.31, -0.18],
  [0.35, 0], [0.48, 0], [0.52, -0.16], [0.55, 0.12], [0.59, -0.88], [0.62, 0.44], [0.66, -0.22],
  [0.71, 0], [0.82, 0], [0.85, -0.28], [0.88, 0.16], [0.92, 0], [1, 0],
]
const BEATS: readonly Point[] = [
  [0.24, -0.68],
  [0.59, -0.88],
  [0.85, -0.28],
]

/** A heartbeat across the whole width. */
export function drawEcgPulse({ ctx, width, cy, r, accent, rim, line, disc }: MotifPen): void {
  const baseY = cy + 0.08 * r
  const amplitude = 0.62 * r
  const place = ([x, y]: Point): Point => [x * width, baseY + y * amplitude]
  for (const guide of [-0.5, 0, 0.5]) {
    line([place([0, guide]), place([1, guide])], rim(0.22), Math.max(1, 0.0015 * width))
  }
  ctx.lineJoin = 'round'
  line(HEARTBEAT.map(place), accent(0.68), Math.max(2, 0.0038 * width))
  for (const beat of BEATS) disc(...place(beat), Math.max(3, 0.006 * width), accent(0.88))
}

/** Candles of a share price with its trend. */
export function drawCandlestickChart({ ctx, width, height, accent, rim, line }: MotifPen): void {
  const baseY = 0.88 * height
  const chart = 0.28 * height
  const margin = 0.06 * width
  const step = (width - 0.12 * width) / 16
  const middle = (index: number): number => margin + (index + 0.5) * step
  const trend = Array.from(
    { length: 16 },
    (_, index): Point => [
      middle(index),
      baseY - (0.25 + (0.55 * index) / 16 + 0.16 * Math.sin(1.3 * index)) * chart,
    ],
  )
  line(trend, accent(0.55), Math.max(2, 0.004 * width))
  for (let candle = 0; candle < 16; candle += 1) {
    const x = middle(candle)
    const body = chart * (0.18 + ((37 * candle) % 10) * 0.055)
    const bottom = baseY - (0.06 + (0.32 * candle) / 16) * chart
    const top = bottom - body
    const wick: Point[] = [
      [x, top - 0.28 * body],
      [x, bottom + 0.22 * body],
    ]
    line(wick, rim(0.45), Math.max(1.2, 0.0022 * width))
    const bodyWidth = Math.max(5, 0.54 * step)
    ctx.fillStyle = candle % 3 === 1 ? rim(0.24) : accent(0.36)
    ctx.fillRect(x - bodyWidth / 2, top, bodyWidth, body)
  }
}

/** Hexagons with two traces of a circuit. */
export function drawCircuitHex({ width, height, accent, rim, line }: MotifPen): void {
  const cell = Math.max(22, 0.065 * width)
  const rowStep = cell * Math.sqrt(3)
  for (let column = 0; cell + column * 1.5 * cell < width + cell; column += 1) {
    const x = cell + column * 1.5 * cell
    const firstY = 0.52 * height + (column % 2 === 1 ? rowStep / 2 : 0)
    for (let y = firstY; y < height + cell; y += rowStep) {
      const corners = Array.from({ length: 6 }, (_, corner): Point => {
        const angle = (corner * Math.PI) / 3
        return [x + 0.48 * cell * Math.cos(angle), y + 0.48 * cell * Math.sin(angle)]
      })
      line(corners, accent(0.24), Math.max(1.2, 0.002 * width), true)
    }
  }
  const traces: Point[][] = [
    [
      [0.08, 0.88],
      [0.28, 0.88],
      [0.38, 0.76],
      [0.68, 0.76],
    ],
    [
      [0.92, 0.68],
      [0.76, 0.68],
      [0.65, 0.84],
    ],
  ]
  for (const trace of traces) {
    const points = trace.map(([x, y]): Point => [x * width, y * height])
    line(points, rim(0.5), Math.max(1.8, 0.0032 * width))
  }
}

/** Slanted warning stripes. */
export function drawDiagonalHazard({ width, height, accent, shape }: MotifPen): void {
  const stripe = Math.max(24, 0.055 * width)
  const lean = 0.42 * width
  const topY = 0.56 * height
  for (let x = -0.5 * height; x < width + 0.5 * height; x += 2.2 * stripe) {
    const corners: Point[] = [
      [x, height],
      [x + stripe, height],
      [x + stripe + lean, topY],
      [x + lean, topY],
    ]
    shape(corners, accent(0.14))
  }
}
