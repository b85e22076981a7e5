/** A typed or pasted folder without the quotes that a file manager copies along, and as Windows can write to it. */
export function cleanFolder(typed: string): string {
  const path = typed
    .trim()
    .replace(/^"(.*)"$/, '$1')
    .trim()
  // Windows makes no folder whose name ends with a dot or a blank.
  return /^[a-z]:/i.test(path) ? path.replace(/(?<=[^\\/. ])[. ]+(?=[\\/]|$)/g, '') : path
}
