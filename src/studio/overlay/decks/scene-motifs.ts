import { hexToRgba, type MotifPen, type Point, TRANSPARENT } from './pen.ts'

// Places and stages.

/** A world map of dots with three places marked. */
export function drawWorldMapDots({ width, height, accent, rim, ring, disc }: MotifPen): void {
  const step = Math.max(10, Math.round(0.022 * width))
  const firstY = Math.round(0.54 * height)
  const dot = Math.max(1.4, 0.0032 * width)
  for (let y = firstY; y < height - step; y += step) {
    const ny = (y - firstY) / Math.max(1, height - firstY)
    for (let x = step; x < width - step; x += step) {
      const nx = x / width
      const land =
        Math.sin(7.2 * nx + 1.3 * ny) + 0.65 * Math.cos(12.1 * nx - 4.2 * ny) - 0.8 * Math.abs(ny - 0.45)
      if (land > 0.25) disc(x, y, dot, accent(0.32))
    }
  }
  const pings: Point[] = [
    [0.24, 0.72],
    [0.58, 0.68],
    [0.78, 0.82],
  ]
  for (const [x, y] of pings) {
    ring(x * width, y * height, 0.025 * width, rim(0.5), Math.max(1.2, 0.0022 * width))
    disc(x * width, y * height, 0.006 * width, accent(0.8))
  }
}

/** Floodlights from both sides. */
export function drawStadiumRays({ ctx, width, height, accent, shape }: MotifPen): void {
  const floorY = 0.98 * height
  const tipY = 0.42 * height
  for (const originX of [0.12 * width, 0.88 * width]) {
    for (let ray = -2; ray <= 2; ray += 1) {
      const tipX = 0.5 * width + ray * 0.22 * width
      const light = ctx.createLinearGradient(originX, floorY, tipX, tipY)
      light.addColorStop(0, accent(0.28))
      light.addColorStop(1, TRANSPARENT)
      shape(
        [
          [originX, floorY],
          [tipX - 0.06 * width, tipY],
          [tipX + 0.06 * width, tipY],
        ],
        light,
      )
    }
  }
}

/** Centre as parts of the area, radius as a part of its width, opacity. */
const LIGHTS: readonly (readonly [x: number, y: number, radius: number, alpha: number])[] = [
  [0.18, 0.78, 0.12, 0.22],
  [0.34, 0.88, 0.08, 0.16],
  [0.64, 0.72, 0.14, 0.2],
  [0.82, 0.84, 0.1, 0.24],
  [0.48, 0.65, 0.07, 0.14],
  [0.88, 0.66, 0.06, 0.18],
]

/** Soft discs of light. */
export function drawSpotlightBokeh({ width, height, accent, rim, disc, glow }: MotifPen): void {
  for (const [atX, atY, part, alpha] of LIGHTS) {
    const [x, y, radius] = [atX * width, atY * height, part * width]
    const light = glow(x, y, 0.1 * radius, radius, [
      [0, accent(alpha)],
      [0.75, rim(0.65 * alpha)],
      [1, TRANSPARENT],
    ])
    disc(x, y, radius, light)
  }
}

/** Heights of the houses as parts of the area's. */
const HOUSES = [0.09, 0.15, 0.11, 0.21, 0.14, 0.18, 0.12, 0.24, 0.13, 0.16, 0.1]

/** A row of houses. */
export function drawSkylineGrid({ ctx, width, height, accent, rim }: MotifPen): void {
  const slot = width / HOUSES.length
  ctx.fillStyle = accent(0.15)
  ctx.strokeStyle = rim(0.4)
  ctx.lineWidth = Math.max(1.2, 0.002 * width)
  HOUSES.forEach((part, index) => {
    const house = [(index + 0.08) * slot, (0.89 - part) * height, 0.84 * slot, part * height] as const
    ctx.fillRect(...house)
    ctx.strokeRect(...house)
  })
}

/** A strip of film, slightly turned. */
export function drawFilmStrip({ ctx, width, height, preset, accent, rim }: MotifPen): void {
  const w = 1.24 * width
  const h = 0.22 * height
  ctx.save()
  ctx.translate(0.5 * width, 0.81 * height)
  ctx.rotate(-0.075)
  ctx.translate(-w / 2, -h / 2)
  ctx.fillStyle = hexToRgba(preset.baseBottomHex, 0.58)
  ctx.fillRect(0, 0, w, h)
  ctx.strokeStyle = accent(0.45)
  ctx.lineWidth = Math.max(1.5, 0.0025 * width)
  ctx.strokeRect(0, 0, w, h)

  ctx.fillStyle = accent(0.44)
  const hole = w / 22
  for (let index = 0; index < 22; index += 1) {
    for (const edge of [0.06, 0.83]) ctx.fillRect((index + 0.28) * hole, edge * h, 0.44 * hole, 0.11 * h)
  }
  ctx.strokeStyle = rim(0.38)
  ctx.lineWidth = Math.max(1.2, 0.002 * width)
  const frame = w / 5
  for (let index = 0; index < 5; index += 1) {
    ctx.strokeRect((index + 0.06) * frame, 0.23 * h, 0.88 * frame, 0.54 * h)
  }
  ctx.restore()
}

/** A frame over a lit floor. */
export function drawMinimalStudio({ ctx, width, height, accent, rim, glow }: MotifPen): void {
  ctx.strokeStyle = accent(0.24)
  ctx.lineWidth = Math.max(1.2, 0.002 * width)
  ctx.strokeRect(0.06 * width, 0.62 * height, width - 0.12 * width, 0.31 * height)
  ctx.fillStyle = glow(0.5 * width, 0.9 * height, 0.05 * width, 0.65 * width, [
    [0, rim(0.28)],
    [1, TRANSPARENT],
  ])
  ctx.fillRect(0, 0.5 * height, width, 0.5 * height)
}
