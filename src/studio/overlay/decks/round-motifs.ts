import { type MotifPen, type Point, TRANSPARENT } from './pen.ts'

// Motifs around one centre. Sizes are parts of the radius.

const onCircle = (cx: number, cy: number, radius: number, angle: number): Point => [
  cx + radius * Math.cos(angle),
  cy + radius * Math.sin(angle),
]

/** A globe with its orbits and dots for the land. */
export function drawGlobeHud({ ctx, cx, cy, r, accent, rim, ring, disc, glow }: MotifPen): void {
  const halo = glow(cx, cy, 0.25 * r, 1.45 * r, [
    [0, rim(0.34)],
    [0.55, accent(0.12)],
    [1, TRANSPARENT],
  ])
  disc(cx, cy, 1.45 * r, halo)
  const lineWidth = Math.max(1.2, 0.012 * r)
  ring(cx, cy, r, accent(0.36), lineWidth)

  const ellipse = (y: number, across: number, down: number, color: string): void => {
    ctx.beginPath()
    ctx.ellipse(cx, y, across, down, 0, 0, 2 * Math.PI)
    ctx.strokeStyle = color
    ctx.stroke()
  }
  for (const across of [0.28, 0.56, 0.82]) ellipse(cy, across * r, r, accent(0.22))
  for (const offset of [-0.55, -0.28, 0, 0.28, 0.55]) {
    const across = r * Math.sqrt(Math.max(0, 1 - offset * offset))
    ellipse(cy + offset * r, across, Math.max(2, 0.22 * across), accent(offset === 0 ? 0.34 : 0.18))
  }

  const arc = (radius: number, from: number, to: number, color: string, width: number): void => {
    ctx.beginPath()
    ctx.arc(cx, cy, radius, from, to)
    ctx.strokeStyle = color
    ctx.lineWidth = width
    ctx.stroke()
  }
  ctx.setLineDash([0.14 * r, 0.08 * r, 0.04 * r, 0.08 * r])
  arc(1.15 * r, -0.4, 1.3 * Math.PI, rim(0.42), Math.max(1.5, 0.014 * r))
  ctx.setLineDash([])
  arc(1.24 * r, 0.95 * Math.PI, 1.72 * Math.PI, accent(0.32), Math.max(2.5, 0.022 * r))

  const dot = Math.max(1.5, 0.016 * r)
  for (let row = -5; row <= 5; row += 1) {
    for (let column = -6; column <= 6; column += 1) {
      const nx = column / 6.5
      const ny = row / 5.5
      const isLand = Math.sin(4.7 * nx + 0.6) * Math.cos(3.8 * ny - 0.4) > 0.18
      if (isLand && nx * nx + ny * ny <= 0.78) disc(cx + 0.85 * r * nx, cy + 0.85 * r * ny, dot, accent(0.42))
    }
  }
}

/** A radar screen with its sweep. */
export function drawRadarRings({ ctx, cx, cy, r, accent, rim, ring, line, glow }: MotifPen): void {
  ctx.beginPath()
  ctx.moveTo(cx, cy)
  ctx.arc(cx, cy, 1.25 * r, -0.65 * Math.PI, -0.15 * Math.PI)
  ctx.closePath()
  ctx.fillStyle = glow(cx, cy, 0, 1.25 * r, [
    [0, rim(0.32)],
    [1, TRANSPARENT],
  ])
  ctx.fill()
  const lineWidth = Math.max(1.2, 0.01 * r)
  for (const part of [0.28, 0.52, 0.78, 1.04, 1.28]) ring(cx, cy, part * r, accent(0.3), lineWidth)
  const arm = 1.35 * r
  const horizontal: Point[] = [
    [cx - arm, cy],
    [cx + arm, cy],
  ]
  const vertical: Point[] = [
    [cx, cy - arm],
    [cx, cy + arm],
  ]
  for (const points of [horizontal, vertical]) line(points, accent(0.2), lineWidth)
}

/** A shield with a pair of scales. */
export function drawScalesShield({ ctx, cx, cy, r, accent, rim, ring, line }: MotifPen): void {
  ring(cx, cy, 1.12 * r, rim(0.28), Math.max(1.5, 0.015 * r))
  const lineWidth = Math.max(2, 0.022 * r)
  ctx.beginPath()
  ctx.moveTo(cx, cy - 0.85 * r)
  ctx.lineTo(cx + 0.72 * r, cy - 0.55 * r)
  ctx.quadraticCurveTo(cx + 0.75 * r, cy + 0.35 * r, cx, cy + 0.88 * r)
  ctx.quadraticCurveTo(cx - 0.75 * r, cy + 0.35 * r, cx - 0.72 * r, cy - 0.55 * r)
  ctx.closePath()
  ctx.fillStyle = accent(0.1)
  ctx.fill()
  ctx.strokeStyle = accent(0.45)
  ctx.lineWidth = lineWidth
  ctx.stroke()
  const post: Point[] = [
    [cx, cy - 0.48 * r],
    [cx, cy + 0.48 * r],
  ]
  const beam: Point[] = [
    [cx - 0.42 * r, cy - 0.18 * r],
    [cx + 0.42 * r, cy - 0.18 * r],
  ]
  for (const points of [post, beam]) line(points, accent(0.55), lineWidth)
}

/** A storm seen from above. */
export function drawVortexWeather({ cx, cy, r, accent, line }: MotifPen): void {
  for (let arm = 0; arm < 4; arm += 1) {
    const points = Array.from({ length: 43 }, (_, step): Point => {
      const t = step / 42
      const radius = r * (0.14 + 1.18 * t)
      const angle = (arm * Math.PI) / 2 + 1.45 * Math.PI * t
      return [cx + radius * Math.cos(angle), cy + 0.72 * radius * Math.sin(angle)]
    })
    line(points, accent(0.34), Math.max(1.5, 0.015 * r))
  }
}

/** A sight with rings and ticks. */
export function drawCrosshairHud({ ctx, cx, cy, r, accent, rim, ring, disc, line }: MotifPen): void {
  for (const [index, part] of [0.32, 0.64, 0.98, 1.24].entries()) {
    const color = (index % 2 === 0 ? accent : rim)(0.42 - 0.06 * index)
    ctx.setLineDash(index === 2 ? [0.14 * r, 0.09 * r] : [])
    ring(cx, cy, part * r, color, Math.max(1.2, (index === 1 ? 0.014 : 0.008) * r))
  }
  ctx.setLineDash([])
  const spoke = (angle: number, from: number, to: number): void => {
    const points = [onCircle(cx, cy, from * r, angle), onCircle(cx, cy, to * r, angle)]
    line(points, accent(0.55), Math.max(1.2, 0.01 * r))
  }
  for (let arm = 0; arm < 4; arm += 1) spoke((arm * Math.PI) / 2, 0.22, 1.38)
  for (let tick = 0; tick < 12; tick += 1) spoke((tick * Math.PI) / 6, 0.88, tick % 3 === 0 ? 1.06 : 0.96)
  disc(cx, cy, Math.max(3, 0.04 * r), accent(0.78))
}

/** A star in a ring with beams of light. */
export function drawStarburstAward({ ctx, cx, cy, r, accent, rim, ring, line }: MotifPen): void {
  for (let beam = 0; beam < 16; beam += 1) {
    const angle = (2 * Math.PI * beam) / 16
    ctx.beginPath()
    ctx.moveTo(cx, cy)
    ctx.arc(cx, cy, 1.45 * r, angle, angle + Math.PI / 16 / 1.8)
    ctx.fillStyle = (beam % 2 === 0 ? accent : rim)(0.14)
    ctx.fill()
  }
  const star = Array.from({ length: 16 }, (_, corner) =>
    onCircle(cx, cy, (corner % 2 === 0 ? 0.72 : 0.34) * r, (Math.PI * corner) / 8 - Math.PI / 2),
  )
  line(star, accent(0.55), Math.max(1.5, 0.018 * r), true)
  ring(cx, cy, 0.92 * r, rim(0.42), Math.max(1, 0.01 * r))
}
