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

/** The defaults with every stored field laid over them; a field that is undefined does not win. */
export function withDefaults<T extends object>(defaults: T, stored: Partial<T> | null | undefined): T {
  const result = copyPlain(defaults)
  if (stored === null || typeof stored !== 'object') return result
  for (const [key, value] of Object.entries(stored)) {
    if (value !== undefined && key !== '__proto__') result[key as keyof T] = value as T[keyof T]
  }
  return result
}
