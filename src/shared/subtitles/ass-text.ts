import { DEFAULT_SUBTITLE_CONFIG } from '../look/defaults.ts'
import { clamp, clampByte, finiteOr } from '../numbers.ts'

/** A colour as ASS files write it, &HAABBGGRR; alpha 00 is opaque. */
export function hexToAssColor(hex: string | null | undefined, opacityPercent = 100): string {
  const digits = String(hex || DEFAULT_SUBTITLE_CONFIG.primaryColorHex)
    .replace(/[^0-9a-f]/gi, '')
    .toUpperCase()
    .padEnd(6, 'F')
  const opacity = clamp(finiteOr(opacityPercent, 100), 0, 100)
  const alpha = clampByte(((100 - opacity) / 100) * 255)
  const alphaDigits = alpha.toString(16).toUpperCase().padStart(2, '0')
  return `&H${alphaDigits}${digits.slice(4, 6)}${digits.slice(2, 4)}${digits.slice(0, 2)}`
}

/** A time as ASS files write it: H:MM:SS.CC. */
export function formatAssTimestamp(seconds: number): string {
  const cs = Math.max(0, Math.round(seconds * 100))
  const part = (value: number) => String(Math.floor(value)).padStart(2, '0')
  return `${Math.floor(cs / 360_000)}:${part((cs / 6000) % 60)}:${part((cs / 100) % 60)}.${part(cs % 100)}`
}

/** Text that an ASS event shows as it stands: nothing in it starts a tag or an escape. */
export function escapeAssText(text: string | null | undefined): string {
  return String(text ?? '')
    .replace(/\\(?=[nNh])/g, '\\\u200B')
    .replaceAll('{', '｛')
    .replaceAll('}', '｝')
    .replace(/\r?\n/g, '\\N')
}
