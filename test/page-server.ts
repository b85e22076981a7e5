import { createReadStream } from 'node:fs'
import { mkdtemp, rm, stat } from 'node:fs/promises'
import type { IncomingMessage, ServerResponse } from 'node:http'
import { tmpdir } from 'node:os'
import { extname, join } from 'node:path'
import react from '@vitejs/plugin-react'
import { build, createServer, type InlineConfig, type PreviewServer, preview, type ViteDevServer } from 'vite'

const repository = join(import.meta.dirname, '..')

const types: Record<string, string> = {
  '.mp4': 'video/mp4',
  '.webm': 'video/webm',
  '.jpg': 'image/jpeg',
  '.png': 'image/png',
  '.wav': 'audio/wav',
  '.mp3': 'audio/mpeg',
  '.ttf': 'font/ttf',
}

/** Files of the machine under the address that the real back end gives them. */
async function serveMedia(request: IncomingMessage, response: ServerResponse): Promise<void> {
  const path = new URL(request.url ?? '', 'http://page').searchParams.get('path') ?? ''
  const size = await stat(path).then(
    (facts) => facts.size,
    () => null,
  )
  if (size === null) return void response.writeHead(404).end()
  const [, from = '0', to = ''] = /bytes=(\d+)-(\d*)/.exec(request.headers.range ?? '') ?? []
  const start = Number(from)
  const end = to ? Math.min(Number(to), size - 1) : size - 1
  response.writeHead(request.headers.range ? 206 : 200, {
    'content-type': types[extname(path).toLowerCase()] ?? 'application/octet-stream',
    'content-length': end - start + 1,
    'accept-ranges': 'bytes',
    ...(request.headers.range && { 'content-range': `bytes ${start}-${end}/${size}` }),
  })
  const file = createReadStream(path, { start, end }).on('error', () => response.destroy())
  response.on('close', () => file.destroy())
  file.pipe(response)
}

const takeMedia = (vite: ViteDevServer | PreviewServer) =>
  void vite.middlewares.use('/media-local/file', serveMedia)

const common = {
  configFile: false,
  root: repository,
  publicDir: join(repository, 'resources', 'page'),
  define: { 'import.meta.env.VITE_REPOSITORY': JSON.stringify(repository) },
  logLevel: 'warn',
  plugins: [react(), { name: 'media', configureServer: takeMedia, configurePreviewServer: takeMedia }],
} satisfies InlineConfig

/** Serves the studio on its prepared back end as it ships: built, for measuring. */
export async function startBuiltPage(): Promise<{ address: string; stop(): Promise<void> }> {
  const outDir = await mkdtemp(join(tmpdir(), 'lumetra-built-'))
  const input = join(repository, 'test', 'page', 'studio.html')
  await build({
    ...common,
    build: { outDir, emptyOutDir: true, rollupOptions: { input }, chunkSizeWarningLimit: 4000 },
  })
  const server = await preview({ ...common, build: { outDir }, preview: { host: '127.0.0.1', port: 0 } })
  const { port } = server.httpServer.address() as { port: number }
  return {
    address: `http://127.0.0.1:${port}`,
    async stop() {
      await server.close()
      await rm(outDir, { recursive: true, force: true })
    },
  }
}

/** Serves the studio's sources from the repository's root, for pages that stand on a prepared back end. */
export async function startPageServer({ port = 0, watch = false } = {}): Promise<{
  address: string
  stop(): Promise<void>
}> {
  // Several test runs at a time must not share the folder of bundled packages.
  const cacheDir = await mkdtemp(join(tmpdir(), 'lumetra-page-'))
  const server = await createServer({
    ...common,
    cacheDir,
    optimizeDeps: {
      entries: ['test/page/*.html', 'src/studio/ui/kit-page.html'],
      include: ['react', 'react-dom/client', 'react/jsx-dev-runtime', 'lucide-react', 'zustand'],
    },
    server: { host: '127.0.0.1', port, strictPort: port > 0, ...(!watch && { hmr: false, watch: null }) },
  })
  await server.listen()
  const { port: open } = server.httpServer!.address() as { port: number }
  return {
    address: `http://127.0.0.1:${open}`,
    async stop() {
      await server.close()
      await rm(cacheDir, { recursive: true, force: true })
    },
  }
}

// `node test/page-server.ts 5300` keeps the pages open for looking at them while one works.
if (import.meta.main) {
  const { address, stop } = await startPageServer({ port: Number(process.argv[2] ?? 5300), watch: true })
  console.log(`${address}/src/studio/ui/kit-page.html\n${address}/test/page/studio.html`)
  for (const signal of ['SIGINT', 'SIGTERM'] as const) {
    process.once(signal, () => void stop().then(() => process.exit()))
  }
}
