import { createServer, request } from 'node:http'
import { type AddressInfo, connect, type LookupFunction, type Socket } from 'node:net'
import { afterAll, expect, test } from 'vitest'
import { openGuardedProxy } from './guarded-proxy.ts'
import { setNetworkSteps } from './safe-fetch.ts'

const site = createServer((asked, response) => response.end(`${asked.headers.host}${asked.url}`))
await new Promise<void>((resolve) => site.listen(0, '127.0.0.1', resolve))
const { port } = site.address() as AddressInfo
const lookup: LookupFunction = (name, _options, callback) =>
  callback(null, [{ address: name === 'noi-bo.example' ? '192.168.1.10' : '203.0.113.10', family: 4 }])
setNetworkSteps({ lookup, connect: () => connect(port, '127.0.0.1') })
const proxy = await openGuardedProxy()
const door = new URL(proxy.env().http_proxy!)
afterAll(() => {
  proxy.close()
  setNetworkSteps({})
  site.close()
})

/** Reads a page through the proxy, by a plain request or a tunnel; answers the status and the page. */
function read(way: 'GET' | 'CONNECT', host: string): Promise<string> {
  const { promise, resolve, reject } = Promise.withResolvers<string>()
  const isTunnel = way === 'CONNECT'
  const take = (status: number | undefined, stream: NodeJS.ReadableStream) => {
    let text = ''
    stream.on('data', (chunk) => {
      text += chunk
    })
    stream.on('end', () => resolve(`${status} ${text}`))
  }
  const asked = request({
    host: door.hostname,
    port: door.port,
    method: way,
    path: isTunnel ? `${host}:80` : `http://${host}/trang`,
    headers: { host },
  })
  asked.on('response', (answer) => take(answer.statusCode, answer))
  asked.on('connect', ({ statusCode }, socket: Socket) => {
    if (statusCode !== 200) return resolve(`${statusCode} `)
    const inner = request({ createConnection: () => socket, path: '/trang', headers: { host } })
    inner.on('response', (answer) => take(answer.statusCode, answer))
    inner.on('error', reject).end()
  })
  asked.on('error', reject).end()
  return promise
}

test.each(['GET', 'CONNECT'] as const)('%s reaches the internet and never the own network', async (way) => {
  for (const host of ['127.0.0.1', 'localhost', '[::1]', 'noi-bo.example', '2130706433']) {
    expect([host, await read(way, host)]).toEqual([host, '502 '])
    expect(proxy.failure()).toMatchObject({ code: 'EBLOCKEDADDRESS' })
  }
  expect(await read(way, 'bao.example')).toBe('200 bao.example/trang')
  expect(proxy.failure()).toBeUndefined()
})
