/**
 * News sites on this machine. The program reaches them under their names: the guard judges them as always, and
 * only the last step, the connection, leads here. `node test/studio-with-news.ts` opens a studio that reads them.
 */
import { createServer, type IncomingHttpHeaders } from 'node:http'
import { type AddressInfo, connect, type LookupFunction } from 'node:net'
import { extname } from 'node:path'
import { setTimeout as wait } from 'node:timers/promises'
import type { NetworkSteps } from '../../src/host/index.ts'
import { newsLists, REAL_NAMES, searchNews } from './news-lists.ts'
import { ClipFolder, drawPhoto } from './news-media.ts'
import { isSigned, NEWS_PAGES, type NewsPage } from './news-pages.ts'
import { PICTURE_SERVICES } from './picture-search.ts'

const TYPES: Record<string, string> = {
  '.jpg': 'image/jpeg',
  '.png': 'image/png',
  '.webp': 'image/webp',
  '.mp4': 'video/mp4',
  '.ts': 'video/mp2t',
  '.m3u8': 'application/vnd.apple.mpegurl',
}
const PUBLIC_ADDRESS = '203.0.113.10'
/** Where nobody answers. */
const DEAD_ADDRESS = '203.0.113.99'
/** Names with a story of their own: one leads into the user's network, one to a machine that is off. */
const ADDRESSES: Record<string, string> = {
  'noi-bo.example': '192.168.1.10',
  'tat-may.example': DEAD_ADDRESS,
}

export interface Answer {
  status?: number
  /** Media may still be drawn when the answer begins, so that a busy machine doesn't make this a slow server. */
  body?: string | Buffer | Promise<Buffer>
  headers?: Record<string, string>
}

export interface NewsRequest {
  address: URL
  headers: IncomingHttpHeaders
}

export interface NewsSite {
  port: number
  /** The steps below the guard that lead to these sites. */
  network: NetworkSteps
  requests: NewsRequest[]
  /** While it is set, photos and clips break off halfway. */
  breaksMedia: boolean
  /** Answers before all pages do; what it leaves open, they answer. */
  services: (address: URL) => Answer | undefined | Promise<Answer | undefined>
  /** Adds a page or changes one. */
  serve(page: NewsPage): void
  stop(): Promise<void>
}

/**
 * The steps that lead to sites on a port of this machine. All names under ".example" are known, some
 * sites that the program knows by name, and the further ones that are given, each with the names below it.
 */
export function networkTo(port: number, furtherNames: readonly string[] = []): NetworkSteps {
  const names = ['example', ...REAL_NAMES, ...PICTURE_SERVICES, ...furtherNames]
  const lookup: LookupFunction = (name, _options, callback) => {
    const isKnown = names.some((known) => `.${name}`.endsWith(`.${known}`)) && !name.includes('khong-co')
    if (isKnown) callback(null, [{ address: ADDRESSES[name] ?? PUBLIC_ADDRESS, family: 4 }])
    else callback(Object.assign(new Error(`${name} is unknown`), { code: 'ENOTFOUND' }), [])
  }
  return { lookup, connect: ({ host }) => connect(host === DEAD_ADDRESS ? 1 : port, '127.0.0.1') }
}

/** Starts the sites. Photos are found under "/photos/", by any name, and with a size in the query. */
export async function startNewsSite(services: NewsSite['services'] = () => undefined): Promise<NewsSite> {
  const clips = new ClipFolder()
  const photos = new Map<string, Promise<Buffer>>()
  const pages = new Map<string, NewsPage>()
  const serve = (page: NewsPage) => pages.set(new URL(page.address).href, page)
  for (const page of [...Object.values(NEWS_PAGES), ...newsLists()]) serve(page)

  const photo = (path: string, size?: string) => {
    const key = `${path} ${size}`
    const known = photos.get(key) ?? drawPhoto(path.replace(/\.\w+$/, ''), size, extname(path))
    photos.set(key, known)
    return known
  }

  const answerTo = async (address: URL): Promise<Answer> => {
    const { hostname, pathname, searchParams } = address
    const served = await site.services(address)
    if (served) return served
    const page = pages.get(address.href) ?? pages.get(address.href.replace(/^http:/, 'https:'))
    if (page) {
      if (page.delayMs) await wait(page.delayMs)
      return { body: page.html, headers: { 'content-type': page.contentType ?? 'text/html; charset=utf-8' } }
    }
    const found = searchNews(address)
    if (found) return { body: found, headers: { 'content-type': 'application/rss+xml' } }
    if (hostname === 'ngan.example')
      return { status: 302, headers: { location: searchParams.get('to') ?? NEWS_PAGES.largeSite.address } }
    if (hostname === 'cham.example') await wait(60_000, undefined, { ref: false })
    if (hostname === 'anh.tin-thu.example' && !isSigned(address))
      return { status: 403, body: 'Bad signature' }
    const shown = pathname === '/_next/image' ? (searchParams.get('url') ?? '') : pathname
    const media = /^\/(photos|video|stream)\/([\w-]+\.(?:jpg|png|webp|mp4|ts|m3u8))$/.exec(shown)
    if (!media) return { status: 404, body: '<h1>Không tìm thấy trang</h1>' }
    const [, folder, name = ''] = media
    const body = folder === 'photos' ? photo(name, searchParams.get('size') ?? undefined) : clips.read(name)
    return { body, headers: { 'content-type': TYPES[extname(name)]! } }
  }

  const server = createServer(async (request, response) => {
    const address = new URL(request.url ?? '/', `http://${request.headers.host}`)
    site.requests.push({ address, headers: request.headers })
    try {
      const { status = 200, body = '', headers = {} } = await answerTo(address)
      const [, from, to] = /^bytes=(\d+)-(\d+)$/.exec(request.headers.range ?? '') ?? []
      response.writeHead(to ? 206 : status, headers).flushHeaders()
      const bytes = Buffer.from(await body).subarray(Number(from ?? 0), to ? Number(to) + 1 : undefined)
      const isMedia = /^(?:image|video)/.test(headers['content-type'] ?? '')
      if (!site.breaksMedia || !isMedia) return response.end(bytes)
      response.write(bytes.subarray(0, bytes.length / 2), () => response.destroy())
    } catch (error) {
      console.error('[news site]', error)
      response.destroy()
    }
  })
  await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve))
  const { port } = server.address() as AddressInfo
  const site: NewsSite = {
    port,
    network: networkTo(port),
    requests: [],
    breaksMedia: false,
    services,
    serve,
    stop: () =>
      new Promise((resolve) => {
        clips.remove()
        server.close(() => resolve())
        server.closeAllConnections()
      }),
  }
  return site
}
