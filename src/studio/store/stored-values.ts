import { withDefaults } from '../../shared/index.ts'

/**
 * A stored value without anything that is null: JSON writes null where a number was not one, so null means
 * the same as missing. Every record that comes from a file or the browser's storage passes here first.
 */
export function withoutNulls<T>(value: T): T {
  if (Array.isArray(value)) return value.filter((item) => item !== null).map(withoutNulls) as T
  if (typeof value !== 'object' || value === null) return value
  return Object.fromEntries(
    Object.entries(value)
      .filter(([key, inner]) => inner !== null && key !== '__proto__')
      .map(([key, inner]) => [key, withoutNulls(inner)]),
  ) as T
}

export const textOr = (value: unknown, fallback: string): string =>
  typeof value === 'string' && value !== '' ? value : fallback

export const flagOr = (value: unknown, fallback: boolean): boolean =>
  value === undefined || value === null ? fallback : Boolean(value)

export const recordOf = (value: unknown): Record<string, unknown> =>
  typeof value === 'object' && value !== null && !Array.isArray(value)
    ? (value as Record<string, unknown>)
    : {}

export const listOf = <T>(value: unknown): T[] => (Array.isArray(value) ? value : [])

/** The same as `withDefaults`, for a value that need not be a record. */
export const overDefaults = <T extends object>(defaults: T, stored: unknown, optional: Partial<T> = {}): T =>
  withDefaults(defaults, recordOf(stored), optional)
