interface Named {
  id: string
}

/** The first characters of a text; an emoji at the end is kept whole or left out. */
export function firstCharacters(text: string, count: number): string {
  return text.slice(0, count).replace(/[\ud800-\udbff]$/, '')
}

/** An id that no entry of the list has. */
export function freshId(prefix: string, list: readonly Named[]): string {
  let time = Date.now()
  while (list.some(({ id }) => id === prefix + time)) time += 1
  return prefix + time
}

/** The list with the entry in the place of the one with the same id; nothing when there is none. */
export function replaceById<T extends Named>(list: readonly T[], entry: T): T[] | undefined {
  return list.some(({ id }) => id === entry.id)
    ? list.map((old) => (old.id === entry.id ? entry : old))
    : undefined
}
