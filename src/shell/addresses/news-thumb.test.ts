import { createServer, type Server } from 'node:http'
import { type AddressInfo, connect } from 'node:net'
import { afterAll, beforeAll, beforeEach, expect, test, vi } from 'vitest'
import { setNetworkSteps } from '../../host/index.ts'
import { NewsThumbs } from './news-thumb.ts'
import { detectSafeRasterImageMime } from './raster-type.ts'

const MIB = 1024 * 1024
const png = (size: number) => {
  const bytes = Buffer.alloc(size)
  bytes.write('\x89PNG', 'latin1')
  return bytes
}
let server: Server
let asked: string[] = []

beforeAll(async () => {
  server = createServer((request, response) => {
    const { pathname, searchParams } = new URL(request.url ?? '', 'http://x')
    asked.push(pathname)
    const size = Number(searchParams.get('size') ?? 100)
    if (pathname === '/gone') return response.writeHead(404).end()
    if (pathname === '/page') return response.writeHead(200, { 'content-type': 'Text/HTML' }).end(png(100))
    if (pathname === '/drawing')
      return response.end(`<svg xmlns="http://www.w3.org/2000/svg">${' '.repeat(99)}</svg>`)
    // Without a declared length the bytes themselves have to be counted.
    if (pathname === '/unannounced')
      return response.writeHead(200, { 'transfer-encoding': 'chunked' }).end(png(size))
    response.writeHead(200, { 'content-length': size }).end(request.method === 'HEAD' ? undefined : png(size))
  })
  await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve))
  const { port } = server.address() as AddressInfo
  setNetworkSteps({
    lookup: (_name, _options, callback) => callback(null, [{ address: '203.0.113.10', family: 4 }]),
    connect: () => connect(port, '127.0.0.1'),
  })
})
beforeEach(() => {
  asked = []
})
afterAll(() => {
  setNetworkSteps({})
  server.closeAllConnections()
  server.close()
})

const ask = (thumbs: NewsThumbs, address: string, method = 'GET') =>
  thumbs.handleNewsThumbRequest(
    new Request(`http://studio.localhost/news-thumb/fetch?url=${encodeURIComponent(address)}`, { method }),
  )

const inner = encodeURIComponent('http://tin-thu.example/picture')
test.each([
  ['/picture?size=64', 'GET', 200],
  ['/picture?size=63', 'GET', 422],
  [`/picture?size=${4 * MIB}`, 'GET', 200],
  [`/picture?size=${4 * MIB + 1}`, 'GET', 413],
  [`/unannounced?size=${4 * MIB + 1}`, 'GET', 422],
  ['/picture', 'HEAD', 200],
  ['/picture', 'POST', 405],
  ['/page', 'GET', 415],
  ['/drawing', 'GET', 415],
  ['/gone', 'GET', 404],
  [`/gone?url=${inner}`, 'GET', 200],
])('%s by %s gives %i', async (path, method, status) => {
  const response = await ask(new NewsThumbs(), `http://tin-thu.example${path}`, method)
  expect(response.status).toBe(status)
  expect(response.headers.get('x-content-type-options')).toBe('nosniff')
  if (status === 200) expect(response.headers.get('content-type')).toBe('image/png')
  if (method === 'HEAD') expect((await response.arrayBuffer()).byteLength).toBe(0)
})

test.each(['http://127.0.0.1/a.png', 'http://192.168.1.1/a.png', 'file:///etc/passwd', ''])(
  'the address "%s" is refused without asking anybody',
  async (address) => {
    const response = await ask(new NewsThumbs(), address)
    expect([response.status, await response.text(), asked]).toEqual([
      403,
      expect.stringMatching(/^Forbidden /),
      [],
    ])
  },
)

test('pictures are kept for half an hour, the least recently used ones go first', async () => {
  vi.useFakeTimers({ toFake: ['Date'] })
  const thumbs = new NewsThumbs()
  const names = Array.from({ length: 180 }, (_, index) => `http://tin-thu.example/${index}`)
  for (const name of names)
    thumbs.setCachedNewsThumb(name, { bytes: png(100), mime: 'image/png', ts: Date.now() })
  await ask(thumbs, names[0]!)
  thumbs.setCachedNewsThumb('http://tin-thu.example/new', {
    bytes: png(100),
    mime: 'image/png',
    ts: Date.now(),
  })
  await ask(thumbs, names[0]!)
  await ask(thumbs, names[1]!)
  expect(asked).toEqual(['/1'])

  vi.advanceTimersByTime(30 * 60 * 1000)
  await ask(thumbs, names[0]!)
  expect(asked).toEqual(['/1', '/0'])
  vi.useRealTimers()
})

test('kept pictures never exceed 24 MiB', async () => {
  const thumbs = new NewsThumbs()
  for (let index = 0; index < 7; index += 1)
    await ask(thumbs, `http://tin-thu.example/${index}?size=${4 * MIB}`)
  asked = []
  for (const index of [1, 2, 3, 4, 5, 6, 0])
    await ask(thumbs, `http://tin-thu.example/${index}?size=${4 * MIB}`)
  expect(asked).toEqual(['/0'])
})

test.each([
  ['ffd8ff000000000000000000', 'image/jpeg'],
  ['89504e470000000000000000', 'image/png'],
  ['524946460000000057454250', 'image/webp'],
  ['474946383961000000000000', 'image/gif'],
  ['000000206674797061766966', 'image/avif'],
  ['000000206674797068656963', undefined],
  ['ffd8ff', undefined],
  ['3c73766720786d6c6e733d22', undefined],
])('first bytes %s mean %s', (hex, type) => {
  expect(detectSafeRasterImageMime(Buffer.from(hex, 'hex'))).toBe(type)
})
