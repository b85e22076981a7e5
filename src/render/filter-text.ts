/*
 * Everything that goes into the text of an ffmpeg filter passes through one of these functions: a finite
 * number, a checked colour or an escaped text. Project files hold anything.
 */

/** A number of seconds, pixels or factors as filter text; what is no finite number becomes 0. */
export function fixed(value: number, decimals = 3): string {
  return (Number.isFinite(value) ? value : 0).toFixed(decimals)
}

/** A setting as a number, also when the project file holds it as text; the fallback for anything else. */
export function numberOr(value: unknown, fallback: number): number {
  const number = value === null || value === '' ? Number.NaN : Number(value)
  return Number.isFinite(number) ? number : fallback
}

/** A length in seconds as ffmpeg reads it, never below half a second. */
export function fmtDur(seconds: number): string {
  return fixed(Math.max(0.5, Number.isFinite(seconds) ? seconds : 0))
}

/** The filter that lets a clip begin at a frame of its scene; at 30 frames a second. */
export const restartAt = (frame: number): string => `setpts=PTS-STARTPTS${frame > 0 ? `+${frame}` : ''}`

/** The six hex digits of a colour, with or without "#" and also from the short form; nothing for any other text. */
export function hexDigitsOf(colour: unknown): string | undefined {
  const digits = String(colour ?? '')
    .trim()
    .replace('#', '')
    .trim()
  if (/^[0-9a-f]{6}$/i.test(digits)) return digits
  if (/^[0-9a-f]{3}$/i.test(digits)) return digits.replace(/./g, '$&$&')
  return undefined
}

/** A colour as drawtext and drawbox take it; white when the text is no colour. */
export function normalizeDrawtextColor(colour: unknown): string {
  return `0x${hexDigitsOf(colour) ?? 'FFFFFF'}`
}

/** The first of the given colours that is one, for a brand colour that gives way to the template's. */
export function firstValidColor(...colours: unknown[]): string | undefined {
  return colours.map(hexDigitsOf).find((digits) => digits !== undefined)
}

/** The characters that end an option or start an expansion, made plain inside a quoted text option. */
export function escapeFilterCharacters(text: string): string {
  return text
    .replaceAll('\\', '\\\\')
    .replaceAll("'", '’')
    .replace(/[:%,;]/g, '\\$&')
}
