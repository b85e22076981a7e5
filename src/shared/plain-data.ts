/** Freezes a plain record or list with everything inside it, so that shared constants cannot change. */
export function deepFreeze<T>(value: T): T {
  if (value !== null && typeof value === 'object' && !Object.isFrozen(value)) {
    for (const inner of Object.values(value)) deepFreeze(inner)
    Object.freeze(value)
  }
  return value
}

/** A copy of a plain record or list that may be changed without touching the original. */
export function copyPlain<T>(value: T): T {
  if (Array.isArray(value)) return value.map(copyPlain) as T
  if (value === null || typeof value !== 'object') return value
  return Object.fromEntries(Object.entries(value).map(([key, inner]) => [key, copyPlain(inner)])) as T
}

/** Whether a value is a text, a number, a flag, a list or a record as the example is. */
export const isSameKind = (value: unknown, example: unknown): boolean =>
  typeof value === typeof example && Array.isArray(value) === Array.isArray(example) && value !== null

/**
 * The defaults with the stored fields over them, less those of another kind than the default, or than the example of
 * a field that may be missing: files are damaged, edited by hand or come from another program.
 */
export function withDefaults<T extends object>(
  defaults: T,
  stored: object | null | undefined,
  optional: Partial<T> = {},
): T {
  const result = copyPlain(defaults)
  if (stored === null || typeof stored !== 'object') return result
  const examples = { ...defaults, ...optional }
  for (const [key, value] of Object.entries(stored)) {
    const isKnown = Object.hasOwn(examples, key)
    if (value === undefined || key === '__proto__') continue
    if (!isKnown || isSameKind(value, examples[key as keyof T])) result[key as keyof T] = value as T[keyof T]
  }
  return result
}
