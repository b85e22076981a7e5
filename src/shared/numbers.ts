/**
 * The exact value rounded to so many decimals. Not `Math.round(x * 10) / 10`: multiplying first
 * moves values such as 11.95 over the tie.
 */
export function roundToDecimals(value: number, decimals: number): number {
  return Number(value.toFixed(decimals))
}

/** Bounds a value to a range, both ends included. */
export function clamp(value: number, min: number, max: number): number {
  return Math.max(min, Math.min(max, value))
}

/** The value when it is a finite number, else the fallback; damaged files hold anything. */
export function finiteOr(value: unknown, fallback: number): number {
  return typeof value === 'number' && Number.isFinite(value) ? value : fallback
}

/** The nearest byte value. */
export function clampByte(value: number): number {
  return clamp(Math.round(value), 0, 255)
}
