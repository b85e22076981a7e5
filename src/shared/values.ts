/**
 * Records are values: a change makes a new record and leaves everything else as it was.
 * Whoever watches compares by identity, so what holds the same values must stay the same record.
 */

/** The record with the patch laid over it, without the fields that the patch clears with undefined. */
export function patched<T extends object>(record: T, patch: Partial<T>): T {
  const keys = Object.keys(patch) as (keyof T)[]
  if (keys.every((key) => Object.is(record[key], patch[key]))) return record
  const next = { ...record, ...patch }
  for (const key of keys) if (next[key] === undefined) delete next[key]
  return next
}

/** The named fields of a record. */
export const pick = <T, Name extends keyof T>(record: T, names: readonly Name[]): Pick<T, Name> =>
  Object.fromEntries(names.map((name) => [name, record[name]])) as Pick<T, Name>

/** The list with one element replaced by what `change` makes of it; the very same list when nothing changed. */
export function changeById<T extends { id: string }>(
  list: readonly T[],
  id: string | null,
  change: (item: T) => T,
): T[] {
  return changeEach(list, (item) => (item.id === id ? change(item) : item))
}

/** The list with each element passed through `change`; the very same list when every element stayed. */
export function changeEach<T>(list: readonly T[], change: (item: T, index: number) => T): T[] {
  const next = list.map(change)
  return next.every((item, index) => item === list[index]) ? (list as T[]) : next
}

const isRecord = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null && !Array.isArray(value)

/** Whether two values hold the same, whatever records they are made of. */
export function holdsSame(before: unknown, after: unknown): boolean {
  if (Object.is(before, after)) return true
  if (Array.isArray(before) && Array.isArray(after)) {
    return before.length === after.length && after.every((item, index) => holdsSame(before[index], item))
  }
  if (!isRecord(before) || !isRecord(after)) return false
  for (const key in after) if (!holdsSame(before[key], after[key])) return false
  for (const key in before) if (before[key] !== undefined && !(key in after)) return false
  return true
}

/** The new value, or the old one where both hold the same; a list keeps its old elements one by one. */
export function keepSame<T>(before: unknown, after: T): T {
  if (holdsSame(before, after)) return before as T
  if (!Array.isArray(before) || !Array.isArray(after)) return after
  return changeEach(after, (item, index) => (holdsSame(before[index], item) ? before[index] : item)) as T
}
