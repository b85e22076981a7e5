import { existsSync, realpathSync } from 'node:fs'
import path, { type PlatformPath } from 'node:path'

/*
 * Every local path that comes from the page, a project file or a request passes through here before anything
 * opens it. The letters of a path stay as they are, marks included: a changed name would not be found.
 */

/** File types whose bytes the page may load. */
export const ALLOWED_MEDIA_EXTENSIONS: ReadonlySet<string> = new Set([
  ...['.mp4', '.m4v', '.mov', '.avi', '.mkv', '.webm', '.mpeg', '.mpg'],
  ...['.mp3', '.wav', '.m4a', '.aac', '.ogg', '.opus', '.flac'],
  ...['.png', '.jpg', '.jpeg', '.webp', '.gif', '.bmp'],
  ...['.ttf', '.otf', '.woff', '.woff2'],
])

/** The clean absolute form of a local path, or nothing when the path is refused. */
export function sanitizeLocalMediaPath(value: unknown, rules: PlatformPath = path): string | undefined {
  if (typeof value !== 'string') return undefined
  const text = value.trim()
  if (text === '' || text.includes('\0')) return undefined
  if (/^(?:\\\\|\/\/)/.test(text) || !rules.isAbsolute(text)) return undefined
  if (/(?:^|[\\/])\.\.(?:[\\/]|$)/.test(text)) return undefined
  // A second colon would name a hidden stream of the file.
  if (rules.sep === '\\' && (!/^[a-zA-Z]:[\\/]/.test(text) || text.slice(2).includes(':'))) return undefined
  const clean = rules.normalize(text)
  return clean.startsWith('\\\\') ? undefined : rules.resolve(clean)
}

/** Whether a path leads to a computer of the network by its name, as Windows writes it; such paths are refused. */
export const isNetworkAddress = (value: unknown): value is string =>
  typeof value === 'string' && value.startsWith('\\\\')

/** The clean form of a path at which something lies, or nothing. */
export function existingMediaPath(value: unknown): string | undefined {
  const clean = sanitizeLocalMediaPath(value)
  return clean !== undefined && existsSync(clean) ? clean : undefined
}

/** Whether a path is clean and has a file type that the page may load. */
export function isAllowedMediaProtocolFile(value: unknown, rules: PlatformPath = path): boolean {
  const clean = sanitizeLocalMediaPath(value, rules)
  return clean !== undefined && ALLOWED_MEDIA_EXTENSIONS.has(rules.extname(clean).toLowerCase())
}

/** The real place of a file whose bytes the page may load, all links followed, or nothing. */
export function resolveRealMediaPath(value: unknown): string | undefined {
  const clean = sanitizeLocalMediaPath(value)
  if (clean === undefined || !isAllowedMediaProtocolFile(clean)) return undefined
  let real: string
  try {
    real = realpathSync(clean)
  } catch {
    return undefined
  }
  return isAllowedMediaProtocolFile(real) ? sanitizeLocalMediaPath(real) : undefined
}
