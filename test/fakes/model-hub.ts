import { createHash } from 'node:crypto'
import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'

const COMMIT = 'c0ffee00'

/** A hub of speech models on this machine. Files over 1 MB can break off halfway, as they do on the internet. */
export class FakeModelHub {
  /** How many more times the connection ends in the middle of a large file; the hub is gone after the last. */
  breaks = 0
  isGone = false
  /** What was asked for: the file, and from which byte on. */
  readonly requests: string[] = []
  readonly #files: Readonly<Record<string, Readonly<Record<string, Buffer>>>>
  readonly #server = createServer((request, response) => {
    const url = new URL(request.url!, 'http://hub')
    const [, repository = '', name = ''] =
      /^\/(?:api\/models\/)?([^/]+\/[^/]+)\/(?:revision\/main|resolve\/\w+\/(.+))$/.exec(url.pathname) ?? []
    const files = this.#files[repository]
    if (this.isGone || !files) return void request.socket.destroy()
    if (!name) return void response.end(JSON.stringify({ sha: COMMIT, siblings: describe(files) }))
    const file = files[decodeURIComponent(name)]!
    const from = Number(/bytes=(\d+)-/.exec(request.headers.range ?? '')?.[1] ?? 0)
    this.requests.push(`${name} ${from}`)
    response.writeHead(from ? 206 : 200, { 'content-length': file.length - from })
    if (file.length < 1e6 || this.breaks === 0) return void response.end(file.subarray(from))
    this.breaks -= 1
    this.isGone = this.breaks === 0
    const half = from + Math.floor((file.length - from) / 2)
    response.write(file.subarray(from, half), () => setTimeout(() => request.socket.destroy(), 200))
  })

  constructor(files: Readonly<Record<string, Readonly<Record<string, Buffer>>>>) {
    this.#files = files
  }

  /** Starts the hub and gives its address. */
  async start(): Promise<string> {
    await new Promise<void>((resolve) => this.#server.listen(0, '127.0.0.1', resolve))
    return `http://127.0.0.1:${(this.#server.address() as AddressInfo).port}`
  }

  stop(): void {
    this.#server.close()
    this.#server.closeAllConnections()
  }
}

function describe(files: Readonly<Record<string, Buffer>>) {
  const digest = (kind: string, ...parts: (string | Buffer)[]) =>
    parts.reduce((hash, part) => hash.update(part), createHash(kind)).digest('hex')
  return Object.entries(files).map(([rfilename, bytes]) => ({
    rfilename,
    size: bytes.length,
    blobId: digest('sha1', `blob ${bytes.length}\0`, bytes),
    ...(bytes.length > 1000 && { lfs: { sha256: digest('sha256', bytes), size: bytes.length } }),
  }))
}
