import { readFileSync } from 'node:fs'
import { parse, win32 } from 'node:path'
import { sanitizeLocalMediaPath } from './media-paths.ts'

/*
 * Which drive a file lies on. The computer's own disk always answers; an external one may be unplugged, and a
 * network drive may keep whoever asks it waiting for ever.
 */

/** A folder in which the system shows other disks, and how many folders deep. */
export interface DrivePlace {
  folder: string
  depth: number
}

const PLACES: readonly DrivePlace[] = [
  { folder: '/media', depth: 2 },
  { folder: '/run/media', depth: 2 },
  { folder: '/mnt', depth: 1 },
  { folder: '/Volumes', depth: 1 },
]
const SERVED_FROM_ELSEWHERE = /^(?:nfs|cifs|smb|fuse|9p|ceph|afs|davfs)/
const MOUNTS_HOLD_MS = 1000

let served: { folders: string[]; readAt: number } | undefined

/** The folders behind which a network or another program answers; only Linux tells. */
function servedFolders(): string[] {
  if (process.platform !== 'linux') return []
  if (served && Date.now() - served.readAt < MOUNTS_HOLD_MS) return served.folders
  const folders = readFileSync('/proc/self/mountinfo', 'utf8')
    .split('\n')
    .flatMap((line) => {
      const [mount = '', type = ''] = line.split(' - ')
      if (!SERVED_FROM_ELSEWHERE.test(type)) return []
      const folder = mount.split(' ')[4] ?? ''
      return [folder.replace(/\\(\d{3})/g, (_, code) => String.fromCharCode(Number.parseInt(code, 8)))]
    })
  served = { folders, readAt: Date.now() }
  return folders
}

/** The top folder of the drive on which a file lies; nothing for the computer's own disk. */
export function driveOf(path: string, places = PLACES): string | undefined {
  if (process.platform === 'win32') {
    const { root } = parse(path)
    const own = win32.parse(process.env.SystemRoot ?? 'C:\\').root
    return root.toLowerCase() === own.toLowerCase() ? undefined : root
  }
  const place = places.find(({ folder }) => path.startsWith(`${folder}/`))
  if (place) {
    const names = path.slice(place.folder.length + 1).split('/')
    return [place.folder, ...names.slice(0, place.depth)].join('/')
  }
  return servedFolders().find((folder) => path === folder || path.startsWith(`${folder}/`))
}

/** Every file on another drive that is named anywhere in a record, each once. */
export function externalPaths(record: unknown, drive = driveOf): Set<string> {
  const found = new Set<string>()
  const walk = (value: unknown): void => {
    if (typeof value === 'string') {
      const path = sanitizeLocalMediaPath(value)
      if (path && drive(path)) found.add(path)
    } else if (value && typeof value === 'object') for (const inner of Object.values(value)) walk(inner)
  }
  walk(record)
  return found
}
