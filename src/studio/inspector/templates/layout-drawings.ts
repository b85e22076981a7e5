import type { CSSProperties } from 'react'

// Drawings of the template layouts, in pixels of a frame 32 wide and 54 high. They stay dark in every theme.

export interface TemplateColours {
  primary: string
  highlight: string
}

type Shape = CSSProperties
type Drawing = (colours: TemplateColours) => Shape[]

const WIDTH = 32
const HEIGHT = 54

const LIGHT_GREY = '#94A3B8'
const MID_GREY = '#64748B'
const DARK_GREY = '#334155'
const WHITE = '#FFFFFF'
const BLACK = '#000000'
const RED = '#EF4444'
const AMBER = '#F59E0B'
const ROSE = '#F43F5E'
const BLUE = '#3B82F6'
const SKY = '#38BDF8'
const VIOLET = '#A78BFA'

/** A colour that lets through what lies below; the strength in percent. */
const at = (colour: string, strength: number): string =>
  colour +
  Math.round(strength * 2.55)
    .toString(16)
    .padStart(2, '0')

const down = (...stops: string[]): string => `linear-gradient(${stops.join(', ')})`

const box = (
  left: number,
  top: number,
  width: number,
  height: number,
  background: string,
  look: CSSProperties = {},
): Shape => ({ left, top, width, height, background, ...look })

/** A bar with round ends. */
const line = (left: number, top: number, width: number, height: number, colour: string): Shape =>
  box(left, top, width, height, colour, { borderRadius: height })

/** A bar of text between two side margins, so far above the lower edge. */
const textLine = (left: number, right: number, bottom: number, height: number, colour: string): Shape =>
  line(left, HEIGHT - bottom - height, WIDTH - left - right, height, colour)

const bottomFade = (height: number, colour: string): Shape =>
  box(0, HEIGHT - height, WIDTH, height, down('transparent', colour))

interface StackedFrame {
  fill: [from: string, to: string]
  circle: number
  ring: string
  ringWidth: number
  inside: string
}

const plain: StackedFrame = {
  fill: [at(MID_GREY, 85), at(DARK_GREY, 85)],
  circle: 10,
  ring: at(WHITE, 75),
  ringWidth: 1,
  inside: at(WHITE, 25),
}
const dimmed: StackedFrame = {
  fill: [at(MID_GREY, 80), at(DARK_GREY, 85)],
  circle: 9,
  ring: at(WHITE, 65),
  ringWidth: 1,
  inside: at(WHITE, 20),
}
const zoomed = (colour: string): StackedFrame => ({
  fill: [at(LIGHT_GREY, 90), at(DARK_GREY, 90)],
  circle: 16,
  ring: colour,
  ringWidth: 1.5,
  inside: at(colour, 25),
})

function stackedFrame(top: number, { fill, circle, ring, ringWidth, inside }: StackedFrame): Shape[] {
  const round = { borderRadius: '50%', border: `${ringWidth}px solid ${ring}` }
  return [
    box(0, top, WIDTH, 27, down(...fill)),
    box((WIDTH - circle) / 2, top + (27 - circle) / 2, circle, circle, inside, round),
  ]
}

const dualStack =
  (upper: StackedFrame, lower: StackedFrame): Drawing =>
  ({ highlight }) => [
    ...stackedFrame(0, upper),
    box(0, 26, WIDTH, 1, at(BLACK, 45)),
    ...stackedFrame(27, lower),
    box(3, 39, 26, 11, at('#0B101C', 80), { borderRadius: 2, border: `1px solid ${at(WHITE, 20)}` }),
    line(5.5, 42.25, 21 * 0.92, 1.5, at(WHITE, 95)),
    line(5.5, 45.25, 21 * 0.72, 1.5, highlight),
  ]

/** A faded cover with a slanted date, which every template without a drawing of its own gets. */
export const DEFAULT_DRAWING: Drawing = ({ primary, highlight }) => [
  bottomFade(28, primary),
  box(3, 34, 11, 3, AMBER, { borderRadius: 1, transform: 'skewX(-12deg)' }),
  textLine(3, 4, 12, 2, at(WHITE, 95)),
  textLine(3, 8, 8, 2, highlight),
]

export const LAYOUT_DRAWINGS: Readonly<Record<string, Drawing>> = {
  news_vireo28: ({ primary, highlight }) => [
    box(0, 0, WIDTH, 27, down(at(MID_GREY, 85), at(DARK_GREY, 85))),
    box(0, 23, WIDTH, 31, down('transparent 0%', `${primary} 38%`, '#07090E 100%')),
    textLine(9, 9, 19, 2.5, AMBER),
    textLine(4, 4, 13, 2, at(WHITE, 95)),
    textLine(3, 3, 9, 2, highlight),
    textLine(6, 6, 5, 2, at(WHITE, 85)),
  ],
  news_headline_top: ({ highlight }) => [
    box(0, 0, WIDTH, 16, '#0B0F19'),
    box(0, 15, WIDTH, 1, at(RED, 75)),
    line(3, 3, 26 * 0.92, 2, at(WHITE, 95)),
    line(3, 7, 26 * 0.78, 2, highlight),
    line(3, 11, 26 * 0.62, 2, at(WHITE, 85)),
    box(0, 16, WIDTH, 27, down(at(MID_GREY, 85), at(DARK_GREY, 90))),
    box(0, 43, WIDTH, 11, '#090D16'),
    line(5, 47.5, 22, 2, at(LIGHT_GREY, 80)),
  ],
  news_vtv_broadcast: ({ primary, highlight }) => [
    box(0, 0, WIDTH, HEIGHT, down(primary, '#0A1020')),
    box(0, 0, WIDTH, 7, at('#0B1222', 95)),
    box(0, 6, WIDTH, 1, at(WHITE, 15)),
    line(2.5, 1.5, 3, 3, RED),
    line(15.5, 2.25, 14, 1.5, at(WHITE, 80)),
    box(3, 9, 26, 27, `linear-gradient(135deg, ${LIGHT_GREY}, ${DARK_GREY})`, {
      borderRadius: 2.5,
      border: `1px solid ${at(WHITE, 45)}`,
    }),
    box(3, 38, 26, 12, at('#0A1328', 95), { borderRadius: 2, borderLeft: `2px solid ${RED}` }),
    line(7.5, 41.25, 19 * 0.9, 2, at(WHITE, 95)),
    line(7.5, 45.25, 19 * 0.7, 1.5, highlight),
  ],
  news_dual_stack_equal: dualStack(plain, plain),
  news_dual_stack_top_zoom: dualStack(zoomed(SKY), dimmed),
  news_dual_stack_bottom_zoom: dualStack(dimmed, zoomed(VIOLET)),
  news_dantri: ({ primary, highlight }) => [
    box(0, 5, 14, 4, WHITE, { borderRadius: '0 2px 2px 0' }),
    bottomFade(24, primary),
    textLine(3, 5, 11, 2, at(WHITE, 95)),
    textLine(3, 9, 7, 2, highlight),
  ],
  news_showbiz_deeplove: ({ primary, highlight }) => [
    bottomFade(30, primary),
    line(8, 33, 4, 4, ROSE),
    line(14, 33, 4, 4, AMBER),
    line(20, 33, 4, 4, BLUE),
    textLine(4, 4, 11, 2, at(WHITE, 95)),
    textLine(5, 5, 7, 2, highlight),
  ],
  news_editorial_card: () => [
    box(0, 0, WIDTH, 29, down(at(MID_GREY, 85), at(DARK_GREY, 90))),
    box(0, 27, WIDTH, 27, '#FAF9F6', { borderRadius: '4px 4px 0 0', borderTop: `2px solid ${RED}` }),
    line(3, 31, 26 * 0.42, 2, RED),
    line(3, 35.5, 26 * 0.92, 2, '#0F172A'),
    line(3, 40, 26 * 0.8, 2, '#1E293B'),
    line(3, 44.5, 26 * 0.6, 1.5, LIGHT_GREY),
  ],
  sales_split_shin: () => [
    box(0, 0, WIDTH, 25, at(BLACK, 50)),
    box(0, 0, 15.5, 25, at(LIGHT_GREY, 70)),
    box(16.5, 0, 15.5, 25, at(MID_GREY, 75)),
    box(2, 29, 28, 21, '#FFF9D2', { borderRadius: 3, border: '1px solid #E2B23B' }),
    line(4, 36.5, 24, 2, '#D96B12'),
    line(4, 40.5, 24 * 0.7, 2, at('#D96B12', 70)),
  ],
  sales_blue_map: ({ primary, highlight }) => [
    bottomFade(25, primary),
    textLine(3, 3, 12, 2.5, highlight),
    textLine(5, 5, 8, 2, at(WHITE, 95)),
    box(3, 49, 8, 3, at(AMBER, 90), { borderRadius: 1 }),
  ],
}
