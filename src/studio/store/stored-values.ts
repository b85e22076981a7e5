import { type DelogoRect, type FractionRect, isSameKind, withDefaults } from '../../shared/index.ts'

/** A field by such a name would hide what every record can do, and make it fail wherever it is turned into text. */
const isHiding = (key: string): boolean => key in Object.prototype

/**
 * A stored value without anything that is null: JSON writes null where a number was not one, so null means
 * the same as missing. Every record that comes from a file or the browser's storage passes here first.
 */
export function withoutNulls<T>(value: T): T {
  if (Array.isArray(value)) return value.filter((item) => item !== null).map(withoutNulls) as T
  if (typeof value !== 'object' || value === null) return value
  return Object.fromEntries(
    Object.entries(value)
      .filter(([key, inner]) => inner !== null && !isHiding(key))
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

/** Whether a value has all that an example has, on every level. */
function isWhole(value: unknown, example: unknown): boolean {
  if (!isSameKind(value, example)) return false
  return (
    typeof example !== 'object' ||
    Object.entries(example!).every(([key, one]) => isWhole(recordOf(value)[key], one))
  )
}

/**
 * Of a stored record what is of the same kind as in an example, on every level. What the example doesn't name stays; in
 * a list whose example has an entry, only entries that are as whole as that one.
 */
export function likeExample<T extends object>(stored: unknown, example: T): Partial<T> {
  const fields = Object.entries(recordOf(stored)).flatMap(([key, value]) => {
    const known = Object.hasOwn(example, key) ? example[key as keyof T] : undefined
    if (known === undefined) return [[key, value]]
    if (!isSameKind(value, known)) return []
    if (Array.isArray(known))
      return [[key, known.length > 0 ? listOf(value).filter((item) => isWhole(item, known[0])) : value]]
    return [[key, typeof known === 'object' ? likeExample(value, known as object) : value]]
  })
  return Object.fromEntries(fields)
}

/** A part of a frame as it must be stored. */
export const REGION: FractionRect = { x: 0, y: 0, w: 0, h: 0 }

export const isRegion = (value: unknown): boolean => isWhole(value, REGION)

/** The blurred parts of a frame in a stored list. */
export const regionsOf = (value: unknown): DelogoRect[] =>
  listOf<DelogoRect>(value)
    .filter(isRegion)
    .map(({ onMedium, ...region }, place) => ({
      ...region,
      id: textOr(region.id, `region-${place}`),
      ...(isWhole(onMedium, { ...REGION, path: '' }) && { onMedium }),
    }))
