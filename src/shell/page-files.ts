import { createHash } from 'node:crypto'
import { readdir, readFile } from 'node:fs/promises'
import { extname, join, relative, sep } from 'node:path'
import { MAKER_DOMAIN } from '../shared/index.ts'

const TYPES: Readonly<Record<string, string>> = {
  '.html': 'text/html; charset=utf-8',
  '.js': 'text/javascript; charset=utf-8',
  '.css': 'text/css; charset=utf-8',
  '.json': 'application/json; charset=utf-8',
  '.svg': 'image/svg+xml',
  '.png': 'image/png',
  '.jpg': 'image/jpeg',
  '.webp': 'image/webp',
  '.ico': 'image/x-icon',
  '.woff2': 'font/woff2',
  '.ttf': 'font/ttf',
}

/** The catalogue shows the maker's own store page. */
const MAKER_SITE = `https://${MAKER_DOMAIN} https://*.${MAKER_DOMAIN}`

export interface PageFile {
  bytes: Buffer
  headers: Record<string, string>
}

/** Whether a driver steers the page through the browser's debugging port, as tests do. */
const isDriven = () => Boolean(process.env.LUMETRA_DEVTOOLS_PORT)

/** What the studio page may load. Scripts that stand in the page itself are allowed by their text. */
export function contentSecurityPolicy(html: string): string {
  const inline = [...html.matchAll(/<script(?![^>]*\ssrc=)[^>]*>([\s\S]*?)<\/script>/g)].map(
    ([, text]) => `'sha256-${createHash('sha256').update(text!).digest('base64')}'`,
  )
  return [
    "default-src 'self'",
    // Drivers wait for conditions by evaluating text, and whoever has that port may do everything anyway.
    `script-src ${["'self'", ...inline, ...(isDriven() ? ["'unsafe-eval'"] : [])].join(' ')}`,
    "style-src 'self' 'unsafe-inline'",
    `connect-src 'self' data: blob: ${MAKER_SITE}`,
    `img-src 'self' data: blob: ${MAKER_SITE}`,
    "media-src 'self' blob:",
    "font-src 'self' data:",
    `frame-src 'self' ${MAKER_SITE}`,
    "object-src 'none'",
    "base-uri 'none'",
    "frame-ancestors 'none'",
  ].join('; ')
}

/** The built page, read whole: a later build doesn't disturb the window that is open. */
export async function readPageFiles(folder: string): Promise<ReadonlyMap<string, PageFile>> {
  const files = new Map<string, PageFile>()
  const entries = await readdir(folder, { recursive: true, withFileTypes: true })
  await Promise.all(
    entries
      .filter((entry) => entry.isFile())
      .map(async (entry) => {
        const path = join(entry.parentPath, entry.name)
        const bytes = await readFile(path)
        const headers: Record<string, string> = {
          'Content-Type': TYPES[extname(path).toLowerCase()] ?? 'application/octet-stream',
          'Cache-Control': 'no-cache',
        }
        if (path.endsWith('.html')) headers['Content-Security-Policy'] = contentSecurityPolicy(String(bytes))
        files.set(`/${relative(folder, path).split(sep).join('/')}`, { bytes, headers })
      }),
  )
  return files
}
