import { existsSync, mkdtempSync, readFileSync, rmSync } from 'node:fs'
import { createServer, type Server } from 'node:http'
import { type AddressInfo, connect } from 'node:net'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { gzipSync } from 'node:zlib'
import { afterAll, beforeAll, expect, test } from 'vitest'
import { readBody, saveBody } from './response-body.ts'
import { networkFailure, safeFetchWithRedirects, setNetworkSteps } from './safe-fetch.ts'

const ADDRESSES: Record<string, string[]> = {
  'tin-thu.example': ['203.0.113.10'],
  'noi-bo.example': ['192.168.1.10'],
  'lan-lon.example': ['203.0.113.10', '::ffff:10.0.0.1'],
}
const folder = mkdtempSync(join(tmpdir(), 'lumetra-fetch-'))
let server: Server
const dialled: string[] = []

beforeAll(async () => {
  server = createServer((request, response) => {
    const { pathname } = new URL(request.url ?? '', 'http://x')
    const redirect = (location?: string) => response.writeHead(302, location ? { location } : {}).end('moved')
    const hops = /^\/hops\/(\d+)$/.exec(pathname)?.[1]
    if (hops) return redirect(hops === '1' ? '/end' : `/hops/${Number(hops) - 1}`)
    if (pathname === '/to-local') return redirect('http://127.0.0.1/')
    if (pathname === '/to-private-name') return redirect('//noi-bo.example/')
    if (pathname === '/no-location') return redirect()
    if (pathname === '/never') return
    if (pathname === '/slow-body') return response.write('a')
    if (pathname === '/broken') {
      response.writeHead(200, { 'content-length': '100' }).write('half')
      return setTimeout(() => response.destroy(), 20)
    }
    if (pathname === '/packed')
      return response.writeHead(200, { 'content-encoding': 'gzip' }).end(gzipSync(Buffer.alloc(50_000)))
    response.end(`${request.headers.host} ${pathname} ${request.headers['user-agent']}`)
  })
  await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve))
  const { port } = server.address() as AddressInfo
  setNetworkSteps({
    lookup: (name, _options, callback) => {
      const found = ADDRESSES[name]?.map((address) => ({ address, family: address.includes(':') ? 6 : 4 }))
      if (found) callback(null, found)
      else callback(Object.assign(new Error('unknown'), { code: 'ENOTFOUND' }), [])
    },
    connect: ({ host }) => {
      dialled.push(host)
      return connect(port, '127.0.0.1')
    },
  })
})

afterAll(() => {
  setNetworkSteps({})
  server.closeAllConnections()
  server.close()
  rmSync(folder, { recursive: true })
})

const ask = (path: string, timeoutMs?: number) =>
  safeFetchWithRedirects(
    new URL(path, 'https://tin-thu.example/'),
    { headers: { 'user-agent': 'reader' } },
    timeoutMs,
  )
const LIMITS = { maxBytes: 10_000, timeoutMs: 5000 }

test('follows four redirects with the same headers, and no fifth', async () => {
  const response = await ask('/hops/4')
  expect(response.url).toBe('https://tin-thu.example/end')
  expect((await readBody(response, LIMITS)).toString()).toBe('tin-thu.example /end reader')
  await expect(ask('/hops/5')).rejects.toThrow('chuyển hướng quá nhiều lần')
  expect((await ask('/no-location')).status).toBe(302)
})

test('never connects to an address in the own network', async () => {
  await expect(ask('/to-local')).rejects.toThrow(/không được phép truy cập: http:\/\/127\.0\.0\.1\/$/)
  for (const address of [
    'http://noi-bo.example/',
    'http://lan-lon.example/',
    'https://tin-thu.example/to-private-name',
    'http://127.0.0.1/',
  ]) {
    const error = await safeFetchWithRedirects(new URL(address)).catch((reason) => reason)
    expect([address, networkFailure(error)]).toEqual([address, 'blocked'])
  }
  expect(new Set(dialled)).toEqual(new Set(['203.0.113.10']))
})

test('says why there was no answer', async () => {
  expect(networkFailure(await ask('/never', 60).catch((error) => error))).toBe('timeout')
  const unknown = await safeFetchWithRedirects(new URL('http://khong-co.example/')).catch((error) => error)
  expect(networkFailure(unknown)).toBe('unknown-name')
  const signal = AbortSignal.abort()
  const ended = await safeFetchWithRedirects(new URL('http://a.example/'), { signal }).catch((error) => error)
  expect(networkFailure(ended)).toBe('network')
})

test('ends a body that is too large, too slow or broken, and leaves no file', async () => {
  const file = join(folder, 'clip.mp4')
  await expect(saveBody(await ask('/packed'), file, LIMITS)).rejects.toMatchObject({ reason: 'too-large' })
  const slow = await ask('/slow-body')
  await expect(saveBody(slow, file, { ...LIMITS, idleMs: 50 })).rejects.toMatchObject({ reason: 'timeout' })
  await expect(saveBody(await ask('/broken'), file, LIMITS)).rejects.toThrow()
  expect(existsSync(file)).toBe(false)
  expect(await saveBody(await ask('/whole'), file, LIMITS)).toBe(29)
  expect(readFileSync(file, 'utf8')).toBe('tin-thu.example /whole reader')
})
