import { request as ask, createServer, type IncomingMessage, type ServerResponse } from 'node:http'
import type { AddressInfo, Socket } from 'node:net'
import type { Duplex } from 'node:stream'
import { connectSafely } from './safe-fetch.ts'

/** What belongs to the connection with the proxy and not to the request. */
const OWN_HEADERS = ['proxy-connection', 'proxy-authorization', 'connection', 'keep-alive']
const NO_WAY = 502

/** A door to the internet for a program that asks by itself. */
export interface GuardedProxy {
  /** What leads all requests of a child process through the door, whatever the user's own settings say. */
  env(): NodeJS.ProcessEnv
  /** Why the last connection could not be made; nothing when it was. */
  failure(): unknown
  close(): void
}

/** The environment of a child whose requests all go through a proxy. */
function environmentFor(address: string): NodeJS.ProcessEnv {
  const others = Object.entries(process.env).filter(([name]) => !/_proxy$/i.test(name))
  return { ...Object.fromEntries(others), http_proxy: address, https_proxy: address }
}

/** Two connections as one: what ends or breaks one of them ends the other. */
function join(one: Duplex, other: Duplex): void {
  for (const [from, to] of [
    [one, other],
    [other, one],
  ] as const) {
    from.pipe(to)
    from.on('error', () => to.destroy())
    from.on('close', () => to.destroy())
  }
}

/**
 * Opens a forward proxy on this computer that judges every address as `safeFetchWithRedirects` does. A program that
 * follows redirects by itself can't be led into the user's network.
 */
export async function openGuardedProxy(): Promise<GuardedProxy> {
  let failure: unknown
  const connect = async (target: URL | null, standardPort: number): Promise<Socket | undefined> => {
    try {
      const socket = await connectSafely(target?.hostname ?? '', Number(target?.port) || standardPort)
      failure = undefined
      return socket
    } catch (error) {
      failure = error
      return undefined
    }
  }

  const forward = async (request: IncomingMessage, response: ServerResponse): Promise<void> => {
    const target = URL.parse(request.url ?? '')
    const socket = await connect(target?.protocol === 'http:' ? target : null, 80)
    if (!target || !socket) {
      response.writeHead(NO_WAY).end()
      return
    }
    const headers = Object.fromEntries(
      Object.entries(request.headers).filter(([name]) => !OWN_HEADERS.includes(name)),
    )
    const asked = ask({
      createConnection: () => socket,
      method: request.method,
      path: target.pathname + target.search,
      headers: { ...headers, connection: 'close' },
    })
    asked.on('response', (answer) => {
      response.writeHead(answer.statusCode ?? NO_WAY, answer.headers)
      answer.pipe(response)
      answer.on('error', () => response.destroy())
    })
    asked.on('error', () => response.destroy())
    response.on('close', () => asked.destroy())
    request.pipe(asked)
  }

  const server = createServer((request, response) => void forward(request, response))
  server.on('connect', async (request: IncomingMessage, client: Duplex, first: Buffer) => {
    client.on('error', () => {}) // It may give up while its connection is being made.
    const socket = await connect(URL.parse(`http://${request.url}`), 443)
    if (!socket) return client.end(`HTTP/1.1 ${NO_WAY} Bad Gateway\r\n\r\n`)
    client.write('HTTP/1.1 200 Connection Established\r\n\r\n')
    socket.write(first)
    join(client, socket)
  })
  await new Promise<void>((resolve, reject) => {
    server.once('error', reject)
    server.listen(0, '127.0.0.1', resolve)
  })
  const address = `http://127.0.0.1:${(server.address() as AddressInfo).port}`
  return {
    env: () => environmentFor(address),
    failure: () => failure,
    close() {
      server.close()
      server.closeAllConnections()
    },
  }
}
