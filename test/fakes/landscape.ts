/** Small landscapes of clouds, hills and water: enough like photos for eyes and programs, and each its own. */
import { createHash } from 'node:crypto'

type Color = readonly [number, number, number]

/** Sky above, sky at the horizon, far hills, near hills, ground. */
const PALETTES: readonly (readonly [Color, Color, Color, Color, Color])[] = [
  [
    [64, 118, 178],
    [196, 214, 224],
    [118, 146, 160],
    [52, 84, 58],
    [96, 128, 132],
  ],
  [
    [72, 62, 104],
    [242, 168, 112],
    [126, 92, 112],
    [48, 40, 54],
    [150, 104, 96],
  ],
  [
    [138, 152, 160],
    [214, 216, 210],
    [132, 144, 140],
    [70, 82, 66],
    [134, 128, 104],
  ],
  [
    [36, 92, 132],
    [246, 220, 164],
    [96, 128, 116],
    [40, 70, 48],
    [172, 152, 98],
  ],
]

const mix = (one: Color, other: Color, share: number) =>
  one.map((value, channel) => value + (other[channel]! - value) * share) as unknown as Color

/** Smooth random values between 0 and 1 over the plane. */
function makeNoise(name: string) {
  const values = createHash('sha512').update(name).digest()
  const corner = (x: number, y: number) => values[(x * 7 + y * 13 + ((x * y) % 5)) & 63]! / 255
  const ease = (t: number) => t * t * (3 - 2 * t)
  return (x: number, y: number) => {
    const [left, top] = [Math.floor(x), Math.floor(y)]
    const [right, down] = [ease(x - left), ease(y - top)]
    const upper = corner(left, top) * (1 - right) + corner(left + 1, top) * right
    const lower = corner(left, top + 1) * (1 - right) + corner(left + 1, top + 1) * right
    return upper * (1 - down) + lower * down
  }
}

/** The pixels of a landscape in packed RGB; the same name gives the same one at every size. */
export function paintLandscape(name: string, width: number, height: number): Buffer {
  const seed = createHash('sha256').update(name).digest()
  const [sky, horizon, far, near, ground] = PALETTES[seed[0]! % PALETTES.length]!
  // The hour of the day, so that two places with the same colours still differ.
  const tint = [1, 2, 3].map((place) => 0.88 + (0.24 * seed[place]!) / 255)
  const clouds = makeNoise(`${name} clouds`)
  const land = makeNoise(`${name} land`)
  const pixels = Buffer.alloc(width * height * 3)
  for (let row = 0; row < height; row += 1)
    for (let column = 0; column < width; column += 1) {
      const [x, y] = [column / width, row / height]
      const farEdge = 0.36 + 0.3 * land(x * 5, 1)
      const nearEdge = 0.52 + 0.4 * land(x * 7, 9)
      const cloud = 0.65 * clouds(x * 8, y * 9) + 0.35 * clouds(x * 19 + 5, y * 21)
      const grain = 0.7 * land(x * 9 + 20, y * 10) + 0.3 * land(x * 37, y * 41)
      let color = mix(mix(sky, horizon, y * 1.7), [250, 248, 244], Math.max(0, cloud - 0.3) * 1.3)
      if (y > farEdge) color = mix(far, horizon, 0.55 * grain)
      if (y > nearEdge) color = mix(near, ground, 1.1 * grain)
      const light = 0.55 + 0.85 * clouds(x * 6 + 11, y * 5 + 7)
      for (const [channel, value] of color.entries())
        pixels[(row * width + column) * 3 + channel] = Math.max(
          0,
          Math.min(255, value * light * tint[channel]!),
        )
    }
  return pixels
}
