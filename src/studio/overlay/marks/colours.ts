import { clamp } from '../../../shared/index.ts'

/** A brand or template colour with an opacity from 0 to 1; blue for a text that is no six-digit colour. */
export function hexToRgba(hex: string, alpha: number): string {
  const digits = hex.replace('#', '').trim()
  const isColour = /^[\da-f]{6}$/i.test(digits)
  const [red, green, blue] = isColour
    ? [0, 2, 4].map((at) => Number.parseInt(digits.slice(at, at + 2), 16))
    : [11, 103, 212]
  return `rgba(${red}, ${green}, ${blue}, ${alpha})`
}

/** A colour that the user typed, with an opacity in percent; what is missing or unreadable counts as 0. */
export function hexPercentToRgba(hex: string, alphaPercent = 100): string {
  const typed = hex.replace('#', '').trim()
  const digits = (typed.length === 3 ? typed.replace(/./g, '$&$&') : typed).padEnd(6, '0')
  const [red, green, blue] = [0, 2, 4].map((at) => Number.parseInt(digits.slice(at, at + 2), 16) || 0)
  return `rgba(${red}, ${green}, ${blue}, ${clamp(alphaPercent / 100, 0, 1)})`
}

/** The first text that is a colour, as "#RRGGBB": a damaged brand colour gives way to the template's. */
export function firstHexColour(...colours: unknown[]): string | undefined {
  for (const colour of colours) {
    const digits = String(colour ?? '')
      .trim()
      .replace('#', '')
      .trim()
    if (/^[\da-f]{6}$/i.test(digits)) return `#${digits}`
    if (/^[\da-f]{3}$/i.test(digits)) return `#${digits.replace(/./g, '$&$&')}`
  }
  return undefined
}

/** From 0 to 255, as the eye sees a "#RRGGBB" colour. */
function brightnessOf(hex: string): number {
  const [red, green, blue] = [1, 3, 5].map((at) => Number.parseInt(hex.slice(at, at + 2), 16))
  return 0.299 * red! + 0.587 * green! + 0.114 * blue!
}

/** Whether white letters read better on a "#RRGGBB" colour than dark ones. */
export const isDarkColour = (hex: string): boolean => brightnessOf(hex) < 140

const INK = '#0F172A'
const isPale = (hex: string): boolean => /^#[\da-f]{6}$/i.test(hex) && brightnessOf(hex) > 180

/** The colour of a badge's letters: dark where white ones would vanish on the pale colour of a brand. */
export const lettersOn = (fill: string, letters: string): string =>
  letters === '#FFFFFF' && isPale(fill) ? INK : letters

/** What goes round pale letters on a ground: a dark line where they would vanish, as on the deck of a yellow shop. */
export const outlineOn = (ground: string): string | undefined => (isPale(ground) ? INK : undefined)

/** A brand's colour for letters on white: dark where it would vanish there. */
export const lettersOnWhite = (colour: string): string => (isPale(colour) ? INK : colour)
