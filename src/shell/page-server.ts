import { createServer, type IncomingMessage, type Server, type ServerResponse } from 'node:http'
import type { AddressInfo } from 'node:net'
import type { Duplex } from 'node:stream'
import { Readable } from 'node:stream'
import { pipeline } from 'node:stream/promises'
import { PAGE_ORIGIN } from '../shared/index.ts'
import type { PageAccess } from './page-access.ts'

/** Answers the requests under one path of the page's address. */
export type Route = (request: Request) => Response | Promise<Response>

export interface PageServerParts {
  access: PageAccess
  /** Longest matching path first is not needed: no route lies under another. */
  routes: Readonly<Record<string, Route>>
  /** Everything else: the files of the page. */
  servePage: (request: IncomingMessage, response: ServerResponse) => void
  onSocket: (request: IncomingMessage, socket: Duplex, head: Buffer) => void
}

export interface PageServer {
  server: Server
  port: number
  stop(): Promise<void>
}

async function answer(route: Route, request: IncomingMessage, response: ServerResponse): Promise<void> {
  const method = request.method ?? 'GET'
  const hasBody = method !== 'GET' && method !== 'HEAD'
  const result = await route(
    new Request(new URL(request.url ?? '/', PAGE_ORIGIN), {
      method,
      headers: request.headers as Record<string, string>,
      ...(hasBody ? { body: Readable.toWeb(request) as ReadableStream, duplex: 'half' } : {}),
    }),
  )
  response.writeHead(result.status, Object.fromEntries(result.headers))
  if (!result.body) return void response.end()
  // When the page drops the request, the pipeline cancels the body, which closes its file.
  await pipeline(Readable.fromWeb(result.body as Parameters<typeof Readable.fromWeb>[0]), response).catch(
    () => response.destroy(),
  )
}

/** Serves page, bridge and local files to the studio's own window, and to nobody else. */
export async function startPageServer(parts: PageServerParts): Promise<PageServer> {
  const { access, routes } = parts
  const refuse = (response: ServerResponse) => {
    response.writeHead(403, { 'Content-Type': 'text/plain; charset=utf-8' })
    response.end('Trang này chỉ mở được trong cửa sổ Lumetra.')
  }

  const server = createServer((request, response) => {
    response.setHeader('X-Content-Type-Options', 'nosniff')
    const { pathname, searchParams } = new URL(request.url ?? '/', PAGE_ORIGIN)
    const ticket = searchParams.get('ticket')
    if (pathname === '/' && ticket !== null && access.isPageHost(request.headers)) {
      const cookie = access.redeem(ticket)
      if (!cookie) return refuse(response)
      response.writeHead(302, { 'Set-Cookie': cookie, Location: '/', 'Cache-Control': 'no-store' })
      return void response.end()
    }
    if (!access.allows(request.headers)) return refuse(response)
    const route = Object.entries(routes).find(
      ([path]) => pathname === path || pathname.startsWith(`${path}/`),
    )
    if (!route) return parts.servePage(request, response)
    answer(route[1], request, response).catch((error: unknown) => {
      console.error(`[lumetra] ${pathname}:`, error)
      if (!response.headersSent) response.writeHead(500)
      response.end()
    })
  })
  server.on('upgrade', parts.onSocket)
  await new Promise<void>((resolve, reject) => {
    server.once('error', reject)
    server.listen(0, '127.0.0.1', resolve)
  })
  return {
    server,
    port: (server.address() as AddressInfo).port,
    stop: () =>
      new Promise((resolve) => {
        server.close(() => resolve())
        server.closeAllConnections()
      }),
  }
}
