import { readFile } from 'node:fs/promises'
import type { IncomingMessage, Server, ServerResponse } from 'node:http'
import { join } from 'node:path'
import { PAGE_ORIGIN } from '../shared/index.ts'
import { contentSecurityPolicy, readPageFiles } from './page-files.ts'

type Serve = (request: IncomingMessage, response: ServerResponse) => void

/** Makes what serves the page's own files; the server is for those that need sockets too. */
export type PageSource = (server: Server) => Promise<Serve>

const pathOf = (request: IncomingMessage) => new URL(request.url ?? '/', PAGE_ORIGIN).pathname

/** The page as it was built. */
export function builtPage(appPath: string): PageSource {
  return async () => {
    const files = await readPageFiles(join(appPath, 'dist', 'studio'))
    return (request, response) => {
      const path = pathOf(request)
      const file = files.get(path === '/' ? '/index.html' : path)
      response.writeHead(file ? 200 : 404, file?.headers)
      response.end(file?.bytes)
    }
  }
}

/** The page straight from its sources, for development: changes show at once. */
export function livePage(appPath: string): PageSource {
  return async (server) => {
    const { createServer } = await import('vite')
    const vite = await createServer({
      configFile: join(appPath, 'vite.config.ts'),
      root: join(appPath, 'src', 'studio'),
      appType: 'custom',
      server: { middlewareMode: true, hmr: { server, clientPort: 80 } },
    })
    return async (request, response) => {
      if (pathOf(request) !== '/') return vite.middlewares(request, response)
      const source = await readFile(join(appPath, 'src', 'studio', 'index.html'), 'utf8')
      const html = await vite.transformIndexHtml('/', source)
      response.writeHead(200, {
        'Content-Type': 'text/html; charset=utf-8',
        'Content-Security-Policy': contentSecurityPolicy(html),
      })
      response.end(html)
    }
  }
}
