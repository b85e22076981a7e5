import { readFile, rm } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join, win32 } from 'node:path'
import { runChild, sanitizeLocalMediaPath } from '../../host/index.ts'

const FOLDERS_KEY = 'HKCU\\Software\\Microsoft\\Windows\\CurrentVersion\\Explorer\\User Shell Folders'
const ANSWER_MS = 5000

/** The desktop's folder in an export of the registry, its variables filled in; nothing when it lies on no drive. */
export function desktopIn(registry: string, env: NodeJS.ProcessEnv): string | undefined {
  const lines = registry.replace(/\\\r?\n\s*/g, '')
  const [, text, bytes] = /^"Desktop"=(?:"(.*)"|hex\(2\):([\da-f,]*))\r?$/im.exec(lines) ?? []
  const value =
    text?.replace(/\\(.)/g, '$1') ??
    Buffer.from(bytes?.replaceAll(',', '') ?? '', 'hex')
      .toString('utf16le')
      .replace(/\0+$/, '')
  const folder = value.replace(/%([^%]+)%/g, (variable, name: string) => env[name] ?? variable)
  return sanitizeLocalMediaPath(folder, win32)
}

/** The folder that Windows shows as the desktop, often one that a cloud keeps; nothing on other systems. */
export async function findDesktopFolder(): Promise<string | undefined> {
  if (process.platform !== 'win32') return undefined
  const file = join(tmpdir(), `lumetra-${process.pid}-folders.reg`)
  try {
    // What "reg query" prints has lost its Vietnamese letters.
    await runChild('reg', ['export', FOLDERS_KEY, file, '/y'], { timeoutMs: ANSWER_MS })
    return desktopIn(await readFile(file, 'utf16le'), process.env)
  } catch {
    return undefined // The usual folder then has to do.
  } finally {
    await rm(file, { force: true }).catch(() => {})
  }
}
