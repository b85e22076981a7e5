import { escapeDrawtext, stripHeadlineTagsForOverlay } from './overlay-text.ts'

/*
 * An overlay is a list of ffmpeg filters, each of which paints one thing over those before it.
 */

/** Pixels, or an ffmpeg expression. */
type Place = number | string

export const CENTERED = '(w-text_w)/2'
/** Ends a text this far from the right edge. */
export const fromRight = (margin: number) => `w-text_w-${margin}`

/** A colour of the table of looks as ffmpeg takes it: "#RRGGBB" or "#RRGGBBAA", here with another opacity. */
export function paint(color: string, opacity?: number): string {
  const alpha = opacity ?? (color.length > 7 ? Number.parseInt(color.slice(7), 16) / 255 : 1)
  return `0x${color.slice(1, 7)}@${alpha.toFixed(2)}`
}

/** A box; without a thickness it is filled. */
export function box(x: number, y: number, w: number, h: number, color: string, thickness?: number): string {
  return `drawbox=x=${x}:y=${y}:w=${w}:h=${h}:color=${color}:t=${thickness ?? 'fill'}`
}

export interface TextStyle {
  /** As it stands in a filter. */
  fontFile: string
  x: Place
  /** The upper edge of the letters; an expression is taken as it is. */
  y: Place
  /**
   * How high letters are, as a part of their size: all lines stand on it evenly, whatever accents they have.
   * Without it as high as plain capitals.
   */
  ascent?: number
  size: number
  color: string
  shadow?: { color: string; x: number; y: number }
  outline?: { color: string; width: number }
}

const PLAIN_CAPITALS = 0.7
export const CAPITALS_WITH_ACCENTS = 0.9

function drawtext(escapedText: string, style: TextStyle, more: string[] = []): string {
  const { shadow, outline, size, ascent = PLAIN_CAPITALS } = style
  const top = typeof style.y === 'string' ? style.y : `${style.y + Math.round(size * ascent)}-ascent`
  return [
    `drawtext=fontfile='${style.fontFile}'`,
    `text='${escapedText}'`,
    // Otherwise a "%" would begin a command, and one that fails leaves no text at all.
    'expansion=none',
    `x=${style.x}`,
    `y=${top}`,
    `fontsize=${size}`,
    `fontcolor=${style.color}`,
    ...(outline ? [`borderw=${outline.width}`, `bordercolor=${outline.color}`] : []),
    ...(shadow ? [`shadowcolor=${shadow.color}`, `shadowx=${shadow.x}`, `shadowy=${shadow.y}`] : []),
    ...more,
  ].join(':')
}

/** A text; none where there is nothing to read. */
export function text(content: string, style: TextStyle): string[] {
  const escaped = escapeDrawtext(content)
  return escaped.trim() === '' ? [] : [drawtext(escaped, style)]
}

/** Letters that reach below the line, and others of the same width that don't. */
const WITHOUT_TAIL: Record<string, string> = {
  g: 'd',
  j: 'i',
  p: 'b',
  q: 'd',
  y: 'v',
  Q: 'O',
  ',': '.',
  ';': ':',
}

/** A text that is as wide, but only as high as plain letters. Accents go, unless they make a letter wider. */
const plainTwin = (content: string) =>
  content
    .normalize('NFD')
    .replace(/[\u0300-\u031a\u031c-\u036f]/g, '')
    .normalize('NFC')
    .replace(/[gjpqyQ,;]/g, (letter) => WITHOUT_TAIL[letter]!)

/** The box behind a text. All boxes of a letter size are equally high, whatever letters they are for. */
export function textGround(content: string, style: TextStyle, fill: string, border: number): string[] {
  const { shadow: _shadow, outline: _outline, ...plain } = style
  const escaped = escapeDrawtext(plainTwin(stripHeadlineTagsForOverlay(content)))
  if (escaped.trim() === '') return []
  const filled = ['box=1', `boxcolor=${fill}`, `boxborderw=${border}`]
  return [drawtext(escaped, { ...plain, color: 'white@0' }, filled)]
}

/** A text on a box of its own. */
export function pill(content: string, style: TextStyle, fill: string, border: number): string[] {
  return [...textGround(content, style, fill, border), ...text(content, style)]
}
