/*
 * The pictures of the demo films as SVG: ridges behind each other in mist, each scene at its own hour. Everything is
 * drawn from a seed, so that the films can be made again as they are.
 */

export const WIDTH = 1080
export const HEIGHT = 1920

/** Numbers from 0 to 1 that are the same at every run. */
export function dice(seed: number): () => number {
  let state = seed
  return () => {
    state = (state * 48271) % 2147483647
    return state / 2147483647
  }
}

export interface Light {
  sky: readonly string[]
  /** Colour of the farthest and the nearest ridge, and of the mist between them. */
  far: string
  near: string
  mist: string
  glow: string
  /** Where the sun or moon stands. */
  at: readonly [x: number, y: number]
  disc: number
}

let ids = 0
const freshId = (name: string): string => `${name}${++ids}`

function mix(a: string, b: string, share: number): string {
  const part = (hex: string, at: number) => Number.parseInt(hex.slice(at, at + 2), 16)
  const channels = [1, 3, 5].map((at) => Math.round(part(a, at) * (1 - share) + part(b, at) * share))
  return `#${channels.map((value) => value.toString(16).padStart(2, '0')).join('')}`
}

/** A line of hills: slow waves with smaller ones on them. */
function ridgeLine(random: () => number, top: number, height: number): [number, number][] {
  const waves = [1, 2.1, 4.3, 9, 19, 41].map((count, index) => ({
    count: count * (0.8 + random() * 0.5),
    phase: random() * 7,
    size: height / 1.75 ** index,
  }))
  return Array.from({ length: 181 }, (_, step): [number, number] => {
    const x = (step / 180) * WIDTH
    const y = waves.reduce((sum, { count, phase, size }) => {
      // Sharp above and round below, as mountains are.
      return sum - size * (1 - Math.abs(Math.sin(phase + (x / WIDTH) * count * 2)))
    }, top + height)
    return [x, y]
  })
}

const areaBelow = (line: readonly [number, number][]): string =>
  `M0 ${HEIGHT}L${line.map(([x, y]) => `${x.toFixed(1)} ${y.toFixed(1)}`).join('L')}L${WIDTH} ${HEIGHT}Z`

const gradient = (id: string, stops: readonly string[], opacities?: readonly number[]): string =>
  `<linearGradient id="${id}" x1="0" y1="0" x2="0" y2="1">${stops
    .map((color, index) => {
      const opacity = opacities ? ` stop-opacity="${opacities[index]}"` : ''
      return `<stop offset="${index / (stops.length - 1)}" stop-color="${color}"${opacity}/>`
    })
    .join('')}</linearGradient>`

/** Clouds between two heights: dense in the middle, torn at the edges. */
export function clouds(
  color: string,
  [top, bottom]: readonly [number, number],
  { seed = 1, density = 0.5, scale = 1, opacity = 1, width = WIDTH } = {},
): string {
  const [noise, fade, mask] = [freshId('noise'), freshId('fade'), freshId('mask')]
  const [red, green, blue] = [1, 3, 5].map((at) => Number.parseInt(color.slice(at, at + 2), 16) / 255)
  const frequency = `${(0.0016 / scale).toFixed(5)} ${(0.0062 / scale).toFixed(5)}`
  return `<filter id="${noise}" x="0" y="0" width="1" height="1" color-interpolation-filters="sRGB">
    <feTurbulence type="fractalNoise" baseFrequency="${frequency}" numOctaves="6" seed="${seed}"/>
    <feColorMatrix values="0 0 0 0 ${red} 0 0 0 0 ${green} 0 0 0 0 ${blue} 3.4 0.6 0 0 ${(density - 2.0).toFixed(2)}"/>
    </filter>${gradient(fade, ['#000', '#fff', '#fff', '#000'])}
    <mask id="${mask}"><rect y="${top}" width="${width}" height="${bottom - top}" fill="url(#${fade})"/></mask>
    <g mask="url(#${mask})" opacity="${opacity}"><rect y="${top}" width="${width}" height="${bottom - top}" filter="url(#${noise})"/></g>`
}

export function sky({ sky: colors, glow, at: [x, y], disc }: Light): string {
  const [air, halo] = [freshId('air'), freshId('halo')]
  return `${gradient(air, colors)}<rect width="${WIDTH}" height="${HEIGHT}" fill="url(#${air})"/>
    <radialGradient id="${halo}"><stop offset="0" stop-color="${glow}" stop-opacity=".95"/>
    <stop offset=".25" stop-color="${glow}" stop-opacity=".45"/><stop offset="1" stop-color="${glow}" stop-opacity="0"/></radialGradient>
    <circle cx="${x}" cy="${y}" r="${disc * 9 + 320}" fill="url(#${halo})"/>
    <circle cx="${x}" cy="${y}" r="${disc}" fill="${mix(glow, '#FFFFFF', 0.75)}"/>`
}

export function stars(seed: number, until: number): string {
  const random = dice(seed)
  return Array.from({ length: 240 }, () => {
    const [x, y, size] = [random() * WIDTH, random() ** 1.4 * until, 0.6 + random() ** 4 * 2.4]
    return `<circle cx="${x.toFixed(0)}" cy="${y.toFixed(0)}" r="${size.toFixed(1)}" fill="#fff" opacity="${(0.35 + random() * 0.6).toFixed(2)}"/>`
  }).join('')
}

/** Firs along a ridge, smaller where it is far away. */
function firs(random: () => number, line: readonly [number, number][], color: string, size: number): string {
  const trees = line.flatMap(([x, y]) => {
    if (random() < 0.25) return []
    const height = size * (0.45 + random())
    const width = height * 0.2
    const left = x + random() * 6
    const crown = [0.25, 0.5, 0.75, 1].map((part) => {
      const [half, foot] = [width * part, y + 8 - height * (1 - part)]
      return `M${left.toFixed(1)} ${(foot - height * 0.38).toFixed(1)}l${half.toFixed(1)} ${(height * 0.38).toFixed(1)}h${(-2 * half).toFixed(1)}z`
    })
    return crown
  })
  return `<path d="${trees.join('')}" fill="${color}"/>`
}

export interface Ridges {
  seed: number
  /** The top of the farthest and the nearest one. */
  from: number
  to: number
  count: number
  height?: number
  trees?: number
  /** How thick the mist lies between them, 0 to 1. */
  haze?: number
}

export function ridges(
  light: Light,
  { seed, from, to, count, height = 190, trees = 46, haze = 0.6 }: Ridges,
): string {
  const random = dice(seed)
  return Array.from({ length: count }, (_, index) => {
    const near = index / Math.max(1, count - 1)
    const top = from + (to - from) * near ** 1.15
    const line = ridgeLine(random, top, height * (0.7 + near * 0.5))
    const color = mix(light.far, light.near, near)
    const [shade, veil] = [freshId('shade'), freshId('veil')]
    const lit = mix(color, light.glow, 0.22 * (1 - near) + 0.05)
    const hasTrees = trees > 0 && near > 0.45
    return `${gradient(shade, [lit, color, mix(color, '#000000', 0.25)])}
      ${hasTrees ? firs(random, line, mix(lit, color, 0.5), trees * near) : ''}
      <path d="${areaBelow(line)}" fill="url(#${shade})"/>
      ${gradient(veil, [light.mist, light.mist, light.mist], [0, haze * (1 - near * 0.75), 0])}
      <rect y="${top + height * 0.3}" width="${WIDTH}" height="420" fill="url(#${veil})"/>
      ${near < 0.95 ? clouds(light.mist, [top + height * 0.5, top + height * 0.5 + 330], { seed: seed + index, density: 0.25 + haze * 0.4, scale: 0.8, opacity: 0.75 }) : ''}`
  }).join('')
}

/** A row of lamps that people carry up a slope. */
export function lamps(seed: number, color: string): string {
  const random = dice(seed)
  const glow = freshId('lamp')
  const lights = Array.from({ length: 70 }, (_, index) => {
    const way = index / 69
    const x = 540 + Math.sin(way * 9.5) * (330 - way * 250) + (random() - 0.5) * 26
    const y = 1760 - way * 880 + (random() - 0.5) * 14
    const size = 15 - way * 10.5
    return `<circle cx="${x.toFixed(0)}" cy="${y.toFixed(0)}" r="${(size * 2.6).toFixed(1)}" fill="url(#${glow})"/><circle cx="${x.toFixed(0)}" cy="${y.toFixed(0)}" r="${(size * 0.3).toFixed(1)}" fill="#FFF8E1"/>`
  })
  return `<radialGradient id="${glow}"><stop offset="0" stop-color="${color}" stop-opacity=".9"/><stop offset="1" stop-color="${color}" stop-opacity="0"/></radialGradient>${lights.join('')}`
}

/** Flooded rice terraces that mirror the sky. */
export function terraces(seed: number, light: Light, top: number): string {
  const random = dice(seed)
  const water = freshId('water')
  const steps = Array.from({ length: 17 }, (_, index) => {
    const way = index / 16
    const y = top + way ** 1.45 * (HEIGHT - top + 60)
    const bend = 46 + way * 150
    const shift = random() * 2 + way * 3
    const line = (offset: number) =>
      Array.from({ length: 37 }, (_, at) => {
        const x = (at / 36) * WIDTH
        const wave = Math.sin((x / WIDTH) * 5 + shift) + 0.45 * Math.sin((x / WIDTH) * 11 + shift * 2)
        return `${x.toFixed(0)} ${(y + offset + wave * bend * 0.5).toFixed(1)}`
      }).join('L')
    const bank = 10 + way * 26
    const green = mix(light.near, '#6B8F3A', 0.35 + random() * 0.2)
    return `<path d="M0 ${HEIGHT + 99}L${line(0)}L${WIDTH} ${HEIGHT + 99}Z" fill="${green}"/>
      <path d="M0 ${HEIGHT + 99}L${line(bank)}L${WIDTH} ${HEIGHT + 99}Z" fill="url(#${water})"/>
      <path d="M${line(bank)}" fill="none" stroke="${mix(light.glow, '#FFFFFF', 0.5)}" stroke-opacity=".55" stroke-width="${(1 + way * 2).toFixed(1)}"/>`
  })
  return `<linearGradient id="${water}" gradientUnits="userSpaceOnUse" x1="0" y1="${top}" x2="0" y2="${HEIGHT}">
    <stop offset="0" stop-color="${mix(light.glow, light.mist, 0.4)}"/><stop offset="1" stop-color="${mix(light.sky[0]!, light.near, 0.35)}"/></linearGradient>${steps.join('')}`
}

/** Water up to the horizon, with the light's road on it and two boats. */
export function lake(seed: number, light: Light, top: number): string {
  const random = dice(seed)
  const water = freshId('lake')
  const [sunX] = light.at
  const sparks = Array.from({ length: 330 }, () => {
    const way = random() ** 1.3
    const y = top + 4 + way * (HEIGHT - top)
    const spread = 60 + way * 330
    const x = sunX + (random() + random() + random() - 1.5) * spread
    const length = 14 + way * 120 * random()
    return `<rect x="${(x - length / 2).toFixed(0)}" y="${y.toFixed(0)}" width="${length.toFixed(0)}" height="${(1.2 + way * 5).toFixed(1)}" rx="3" opacity="${(0.25 + random() * 0.6).toFixed(2)}"/>`
  })
  const boat = (x: number, y: number, size: number) =>
    `<g transform="translate(${x} ${y}) scale(${size})" fill="${mix(light.near, '#000000', 0.35)}"><path d="M-95 0Q0 34 95 0L76 26Q0 44 -72 26Z"/><path d="M-22 2q4-62 16-74q14 12 14 74z"/><circle cx="-5" cy="-82" r="13"/><path d="M-34 -88L-5 -112L24 -88Z"/><path d="M6 -50L120 30" stroke="${mix(light.near, '#000000', 0.35)}" stroke-width="5"/></g>`
  return `${gradient(water, [mix(light.glow, light.mist, 0.3), mix(light.sky[1]!, light.near, 0.35), light.near])}
    <rect y="${top}" width="${WIDTH}" height="${HEIGHT - top}" fill="url(#${water})"/>
    <g fill="${mix(light.glow, '#FFFFFF', 0.45)}">${sparks.join('')}</g>${boat(330, top + 330, 1.5)}${boat(800, top + 130, 0.62)}`
}

interface House {
  x: number
  width: number
  top: number
}

const rowOfHouses = (random: () => number, top: number, tall: number, wide: number): House[] => {
  const houses: House[] = []
  for (let x = -30; x < WIDTH; ) {
    const width = wide * (0.6 + random() * 0.9)
    houses.push({ x, width, top: top + random() * tall })
    x += width + 2
  }
  return houses
}

/** Lit windows of a row of houses; each falls into one of several groups that light up one after the other. */
function windows(random: () => number, houses: readonly House[], size: number, groups: number): string[] {
  const paths = Array.from({ length: groups }, () => '')
  for (const { x, width, top } of houses) {
    const step = size * 2.3
    for (let y = top + size * 2; y < HEIGHT; y += step * 1.25) {
      for (let at = x + size; at < x + width - size * 1.6; at += step) {
        if (random() > 0.3) continue
        paths[Math.floor(random() * groups)] +=
          `M${at.toFixed(0)} ${y.toFixed(0)}h${size.toFixed(0)}v${(size * 1.35).toFixed(0)}h${(-size).toFixed(0)}z`
      }
    }
  }
  return paths
}

/** A town in rows behind each other: its houses, and its lights in groups. */
export function town(
  seed: number,
  light: Light,
  top: number,
  groups = 1,
): { houses: string; lights: string[] } {
  const random = dice(seed)
  const lights = Array.from({ length: groups }, () => '')
  const houses = [0, 1, 2, 3].map((row) => {
    const near = row / 3
    const line = rowOfHouses(random, top + near ** 1.2 * 620, 260 - near * 60, 74 + near * 110)
    const color = mix(mix(light.far, light.near, 0.25), light.near, near)
    const shade = freshId('wall')
    windows(random, line, 7 + near * 11, groups).forEach((path, group) => {
      const hue = ['#FFD98A', '#FFE9B8', '#FFC069'][group % 3]
      lights[group] += `<path d="${path}" fill="${hue}" opacity="${(0.55 + near * 0.4).toFixed(2)}"/>`
    })
    const roofs = line.map(({ x, width, top: y }, index) =>
      index % 3 === 0
        ? `M${x.toFixed(0)} ${HEIGHT}V${y.toFixed(0)}l${(width / 2).toFixed(0)} ${(-width * 0.28).toFixed(0)}l${(width / 2).toFixed(0)} ${(width * 0.28).toFixed(0)}V${HEIGHT}z`
        : `M${x.toFixed(0)} ${HEIGHT}V${y.toFixed(0)}h${width.toFixed(0)}V${HEIGHT}z`,
    )
    return `${gradient(shade, [mix(color, light.glow, 0.16), color])}<path d="${roofs.join('')}" fill="url(#${shade})"/>
      ${row < 3 ? clouds(light.mist, [top + near * 560 + 120, top + near * 560 + 460], { seed: seed + row, density: 0.3, opacity: 0.35 }) : ''}`
  })
  return { houses: houses.join(''), lights }
}

/** A drawing as a document; `width` makes it wider than the film, for what drifts through it. */
export const asSvg = (contents: string, width = WIDTH): string =>
  `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${HEIGHT}" viewBox="0 0 ${width} ${HEIGHT}">${contents}</svg>`
