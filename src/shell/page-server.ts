import { createServer, type IncomingMessage, type ServerResponse } from 'node:http'
import type { AddressInfo } from 'node:net'
import { type Duplex, Readable } from 'node:stream'
import { pipeline } from 'node:stream/promises'
import type { ReadableStream as NodeReadableStream } from 'node:stream/web'
import { PAGE_ORIGIN } from '../shared/index.ts'
import type { PageAccess } from './page-access.ts'
import type { PageSource } from './page-source.ts'

/** Answers the requests that lie under one path of the page's address. */
export type Route = (request: Request) => Response | Promise<Response>

export interface PageServerParts {
  access: PageAccess
  routes: Readonly<Record<string, Route>>
  /** Everything else: the files of the page. */
  page: PageSource
  onSocket: (request: IncomingMessage, socket: Duplex, head: Buffer) => void
  /** Another start of the program asks for the window; false while the program is ending. */
  onShow: () => boolean
}

export interface PageServer {
  port: number
  stop(): void
}

/** The path at which a running studio is asked to come forward, and the header that carries its key. */
export const SHOW_PATH = '/show'
export const SHOW_HEADER = 'x-lumetra-instance'

function toRequest(request: IncomingMessage): Request {
  const method = request.method ?? 'GET'
  const headers = new Headers()
  for (const [name, value] of Object.entries(request.headers)) headers.set(name, String(value))
  const body =
    method === 'GET' || method === 'HEAD'
      ? {}
      : { body: Readable.toWeb(request) as ReadableStream, duplex: 'half' as const }
  return new Request(new URL(request.url ?? '/', PAGE_ORIGIN), { method, headers, ...body })
}

async function answer(route: Route, request: IncomingMessage, response: ServerResponse): Promise<void> {
  const result = await route(toRequest(request))
  // Whoever scrubs through a film drops most requests before they are answered; their files must close too.
  if (response.destroyed) return void (await result.body?.cancel())
  response.writeHead(result.status, Object.fromEntries(result.headers))
  if (!result.body) return void response.end()
  // When the page drops the request, the pipeline cancels the body, and that closes its file.
  await pipeline(Readable.fromWeb(result.body as NodeReadableStream), response).catch(() =>
    response.destroy(),
  )
}

function refuse(response: ServerResponse): void {
  response.writeHead(403, { 'Content-Type': 'text/plain; charset=utf-8' })
  response.end('Trang này chỉ mở được trong cửa sổ Lumetra.')
}

/** Serves page, bridge and local files to the studio's own window, and to nobody else. */
export async function startPageServer(parts: PageServerParts): Promise<PageServer> {
  const { access, routes } = parts
  const server = createServer((request, response) => {
    response.setHeader('X-Content-Type-Options', 'nosniff')
    // "//" is no address, and "//name/" one of another host.
    const address = URL.parse(request.url ?? '/', PAGE_ORIGIN)
    if (address?.origin !== PAGE_ORIGIN) {
      response.writeHead(400)
      return void response.end()
    }
    const { pathname } = address
    if (pathname === SHOW_PATH && access.isInstanceKey(request.headers[SHOW_HEADER])) {
      response.writeHead(parts.onShow() ? 204 : 503)
      return void response.end()
    }
    if (!access.allows(request.headers)) return refuse(response)

    const route = Object.entries(routes).find(([path]) => pathname.startsWith(path))?.[1]
    if (!route) return servePage(request, response)
    answer(route, request, response).catch((error: unknown) => {
      console.error(`[lumetra] ${pathname}:`, error)
      if (!response.headersSent) response.writeHead(500)
      response.end()
    })
  })
  const servePage = await parts.page(server)
  server.on('upgrade', (request, socket, head) => {
    // From here on nobody else hears of its errors.
    socket.on('error', () => socket.destroy())
    parts.onSocket(request, socket, head)
  })
  await new Promise<void>((resolve, reject) => {
    server.once('error', reject)
    server.listen(0, '127.0.0.1', resolve)
  })
  return {
    port: (server.address() as AddressInfo).port,
    stop() {
      server.close()
      server.closeAllConnections()
    },
  }
}
