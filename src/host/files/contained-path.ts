import { resolve, sep } from 'node:path'

/** The path of a name inside a folder, or nothing when the name leads out of it; it need not exist. */
export function resolveContainedChild(folder: string, name: string): string | undefined {
  if (name === '' || name.includes('\0')) return undefined
  const base = resolve(folder)
  const child = resolve(base, name)
  const prefix = base.endsWith(sep) ? base : base + sep
  return child.toLowerCase().startsWith(prefix.toLowerCase()) ? child : undefined
}
