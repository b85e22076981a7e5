import type { ReactNode } from 'react'

/*
 * National flags, simplified so that each is still known at 14 × 10 pixels. All are drawn on a box of 24 × 16.
 */

const WIDTH = 24
const HEIGHT = 16

const WHITE = '#FFFFFF'
const YELLOW = '#FFDE00'

const field = (color: string) => <rect width={WIDTH} height={HEIGHT} fill={color} />

/** Stripes from top to bottom, or from the hoist on; `shares` are their widths where they differ. */
function stripes(
  colors: readonly string[],
  shares: readonly number[] = colors.map(() => 1),
  upright = false,
) {
  const whole = shares.reduce((sum, share) => sum + share, 0)
  const length = upright ? WIDTH : HEIGHT
  let at = 0
  return colors.map((color, index) => {
    const from = at
    at += (shares[index]! / whole) * length
    const size = upright
      ? { x: from, y: 0, width: at - from, height: HEIGHT }
      : { x: 0, y: from, width: WIDTH, height: at - from }
    // biome-ignore lint/suspicious/noArrayIndexKey: the stripes of a flag never change their places
    return <rect key={index} {...size} fill={color} />
  })
}
const thirds = (...colors: string[]) => stripes(colors, undefined, true)

/** A star of any number of points around a centre, one point up. */
function star(cx: number, cy: number, radius: number, color: string, points = 5) {
  const inner = points === 5 ? 0.382 : 0.6
  const corners = Array.from({ length: points * 2 }, (_, corner) => {
    const reach = corner % 2 ? radius * inner : radius
    const angle = (Math.PI * corner) / points
    return `${(cx + reach * Math.sin(angle)).toFixed(2)},${(cy - reach * Math.cos(angle)).toFixed(2)}`
  })
  return <polygon points={corners.join(' ')} fill={color} />
}

/** A crescent whose opening points to the fly: a disc with a smaller one in the colour of the ground upon it. */
function crescent(cx: number, cy: number, radius: number, color: string, ground: string) {
  return (
    <>
      <circle cx={cx} cy={cy} r={radius} fill={color} />
      <circle cx={cx + radius * 0.3} cy={cy} r={radius * 0.8} fill={ground} />
    </>
  )
}

const dots = (places: readonly (readonly [number, number])[], radius: number, color: string) =>
  places.map(([cx, cy]) => <circle key={`${cx} ${cy}`} cx={cx} cy={cy} r={radius} fill={color} />)

const AMERICAN_STARS = [4, 3, 4, 3].flatMap((count, row) =>
  Array.from({ length: count }, (_, place): [number, number] => [
    1.4 + (count === 3 ? 1.1 : 0) + place * 2.2,
    1.35 + row * 1.95,
  ]),
)

/** Three short bars across a line from the centre, as in the corners of the Korean flag. */
function trigram(x: number, y: number, angle: number) {
  return (
    <g transform={`translate(${x} ${y}) rotate(${angle})`} fill="#1A1A1A">
      <rect x={-1.6} y={-1.5} width={3.2} height={0.75} />
      <rect x={-1.6} y={-0.38} width={3.2} height={0.75} />
      <rect x={-1.6} y={0.75} width={3.2} height={0.75} />
    </g>
  )
}

const MALAYSIAN_BLUE = '#010066'
const TURKISH_RED = '#E30A17'

export const FLAGS: ReadonlyMap<string, ReactNode> = new Map<string, ReactNode>([
  [
    'vi',
    <>
      {field('#DA251D')}
      {star(12, 8.3, 5.2, '#FFFF00')}
    </>,
  ],
  [
    'en',
    <>
      {stripes(Array.from({ length: 13 }, (_, row) => (row % 2 ? WHITE : '#B22234')))}
      <rect width={9.6} height={(HEIGHT / 13) * 7} fill="#3C3B6E" />
      {dots(AMERICAN_STARS, 0.5, WHITE)}
    </>,
  ],
  [
    'zh',
    <>
      {field('#DE2910')}
      {star(5.2, 5.3, 3.6, YELLOW)}
      {dots(
        [
          [10.4, 1.9],
          [12.4, 4],
          [12.4, 6.8],
          [10.4, 9],
        ],
        0.85,
        YELLOW,
      )}
    </>,
  ],
  [
    'ja',
    <>
      {field(WHITE)}
      <circle cx={12} cy={8} r={4.9} fill="#BC002D" />
    </>,
  ],
  [
    'ko',
    <>
      {field(WHITE)}
      <g transform="rotate(33.7 12 8)">
        <circle cx={12} cy={8} r={4} fill="#0047A0" />
        <path d="M8 8a4 4 0 0 1 8 0a2 2 0 0 1-4 0a2 2 0 0 0-4 0z" fill="#CD2E3A" />
      </g>
      {trigram(4.4, 3.2, -56)}
      {trigram(19.6, 12.8, -56)}
      {trigram(19.6, 3.2, 56)}
      {trigram(4.4, 12.8, 56)}
    </>,
  ],
  [
    'es',
    <>
      {stripes(['#AA151B', '#F1BF00', '#AA151B'], [1, 2, 1])}
      <rect x={5} y={5.6} width={3.4} height={4.8} rx={0.6} fill="#AA151B" />
      <rect x={5.9} y={6.7} width={1.6} height={1.6} fill="#F1BF00" />
    </>,
  ],
  [
    'pt',
    <>
      {field('#009B3A')}
      <polygon points="12,1.6 22,8 12,14.4 2,8" fill="#FEDF00" />
      <circle cx={12} cy={8} r={3.5} fill="#002776" />
      <path d="M8.7 7.2Q12.3 6.4 15.2 9.4" fill="none" stroke={WHITE} strokeWidth={0.9} />
    </>,
  ],
  ['fr', thirds('#0055A4', WHITE, '#EF4135')],
  ['de', stripes(['#000000', '#DD0000', '#FFCE00'])],
  ['ru', stripes([WHITE, '#0039A6', '#D52B1E'])],
  ['uk', stripes(['#0057B7', '#FFD700'])],
  ['it', thirds('#009246', WHITE, '#CE2B37')],
  [
    'hi',
    <>
      {stripes(['#FF9933', WHITE, '#138808'])}
      <circle cx={12} cy={8} r={1.9} fill="none" stroke="#000080" strokeWidth={0.7} />
      <circle cx={12} cy={8} r={0.6} fill="#000080" />
    </>,
  ],
  ['id', stripes(['#E70011', WHITE])],
  ['th', stripes(['#A51931', WHITE, '#2D2A4A', WHITE, '#A51931'], [1, 1, 2, 1, 1])],
  [
    'fil',
    <>
      {stripes(['#0038A8', '#CE1126'])}
      <polygon points="0,0 12,8 0,16" fill={WHITE} />
      <circle cx={4} cy={8} r={1.9} fill="#FCD116" />
      {dots(
        [
          [1.3, 2.7],
          [1.3, 13.3],
          [9.3, 8],
        ],
        0.7,
        '#FCD116',
      )}
    </>,
  ],
  [
    'ms',
    <>
      {stripes(Array.from({ length: 14 }, (_, row) => (row % 2 ? WHITE : '#CC0001')))}
      <rect width={12} height={(HEIGHT / 14) * 8} fill={MALAYSIAN_BLUE} />
      {crescent(4.6, 4.55, 3.1, '#FFCC00', MALAYSIAN_BLUE)}
      {star(8.6, 4.6, 2.1, '#FFCC00', 7)}
    </>,
  ],
  [
    'ar',
    <>
      {field('#006C35')}
      <path
        d="M5.4 6.6q1-3.4 2 0t2.2 0q.9-3.8 1.9-.1t2.2 0q.9-3.6 1.9 0t2.6-.3"
        fill="none"
        stroke={WHITE}
        strokeWidth={1.3}
        strokeLinecap="round"
      />
      <path d="M6 11h12M16 9.9v2.2" fill="none" stroke={WHITE} strokeWidth={1} strokeLinecap="round" />
    </>,
  ],
  [
    'tr',
    <>
      {field(TURKISH_RED)}
      {crescent(8.6, 8, 4.1, WHITE, TURKISH_RED)}
      {star(15, 8, 2.2, WHITE)}
    </>,
  ],
  ['nl', stripes(['#AE1C28', WHITE, '#21468B'])],
  ['pl', stripes([WHITE, '#DC143C'])],
])

/** Stands for every language without a flag. */
export const GLOBE: ReactNode = (
  <>
    {field('#2B272E')}
    <g fill="none" stroke="#D4A84B" strokeWidth={1.1}>
      <circle cx={12} cy={8} r={5.6} />
      <path d="M6.4 8h11.2" />
      <ellipse cx={12} cy={8} rx={2.5} ry={5.6} />
    </g>
  </>
)
