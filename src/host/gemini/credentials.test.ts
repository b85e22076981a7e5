import { existsSync, mkdirSync, readdirSync, readFileSync, rmSync, statSync, writeFileSync } from 'node:fs'
import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { join } from 'node:path'
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest'
import { folderWith } from '../places/test-system.ts'
import { CredentialService, maskApiKey } from './credential-service.ts'
import type { KeyCodec } from './key-file.ts'

const A = 'AIza-key-A-0001'
const B = 'AIza-key-B-0002'
const C = 'AIza-key-C-0003'

/** Reverses the letters; while it is locked, nothing can be read or written. */
const reversing = () => {
  const turn = (text: string) => {
    if (codec.locked) throw new Error('locked')
    return [...text].reverse().join('')
  }
  const codec: KeyCodec & { locked: boolean } = { locked: false, encrypt: turn, decrypt: turn }
  return codec
}

let log: ReturnType<typeof vi.spyOn>
beforeEach(() => {
  vi.stubEnv('GEMINI_API_KEY', '')
  log = vi.spyOn(console, 'error').mockImplementation(() => {})
  return () => {
    vi.unstubAllEnvs()
    vi.restoreAllMocks()
  }
})

/** A service that answers by key: a status code, or never. */
async function geminiWith(answers: Record<string, number>) {
  const asked: string[] = []
  const server = createServer((request, response) => {
    const key = String(request.headers['x-goog-api-key'])
    asked.push(`${request.url} ${key}`)
    const code = answers[key]
    if (code) response.writeHead(code, { location: 'http://127.0.0.1:1/' }).end('{"models":[]}')
  })
  await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve))
  onTestFinished(() => {
    server.closeAllConnections()
    server.close()
  })
  vi.stubEnv('GOOGLE_GEMINI_BASE_URL', `http://127.0.0.1:${(server.address() as AddressInfo).port}/`)
  return asked
}

test('tested keys are handed out the good one first, the refused one last, and stored unreadably', async () => {
  const asked = await geminiWith({ [A]: 200, [B]: 429, [C]: 403 })
  const file = join(folderWith(), 'user', 'keys.json')
  const pool = new CredentialService(file, reversing())
  pool.setGeminiApiKeys(` ${A}, ${B};\r\n\r\n${C}\n${A}\nshort-key1`)
  const results = await pool.testAllKeys()
  expect(results.map(({ status, ok }) => [status, ok])).toEqual([
    ['valid', true],
    ['quota', false],
    ['invalid', false],
  ])
  expect(results[0]?.message).toMatch(/^Key hoạt động tốt \(\d+ ms\)$/)
  expect(asked[0]).toBe(`/v1beta/models?pageSize=1 ${A}`)

  const excluded = new Set<string>()
  const given = [1, 2, 3, 4].map(() => {
    const key = pool.acquireGeminiApiKey(excluded)
    if (key) excluded.add(key)
    return key
  })
  expect(given).toEqual([A, B, C, undefined])
  expect(statSync(file).mode & 0o777).toBe(0o600)
  const stored = readFileSync(file, 'utf8')
  for (const key of [A, B, C]) {
    expect(stored).not.toContain(key)
    expect(stored).not.toContain(Buffer.from(key).toString('base64'))
  }
  expect(new CredentialService(file, reversing()).getRawKeys()).toEqual([A, B, C])
})

test.each([
  [400, 'invalid', 'Key sai hoặc đã bị vô hiệu hóa. Hãy tạo Key mới trong Google AI Studio.'],
  [404, 'invalid', 'Gemini không chấp nhận Key này (mã 404)'],
  [302, 'invalid', 'Gemini không chấp nhận Key này (mã 302)'],
  [503, 'network', 'Gemini đang gặp sự cố (mã 503). Key của bạn vẫn được giữ, hãy thử lại sau.'],
])('an answer %i means "%s"', async (code, status, message) => {
  await geminiWith({ [A]: code })
  const pool = new CredentialService()
  pool.setGeminiApiKeys(A)
  expect(await pool.testKeyAt(0)).toMatchObject({ index: 0, masked: 'AIza-k••••••0001', status, message })
})

test('says what is wrong with a connection and with a missing position', async () => {
  const asked = await geminiWith({})
  const pool = new CredentialService()
  pool.setGeminiApiKeys([A, 'Khóa của tôi ở đây'])
  expect(pool.getRawKeys()).toEqual([A])
  vi.spyOn(AbortSignal, 'timeout').mockReturnValue(
    AbortSignal.abort(new DOMException('late', 'TimeoutError')),
  )
  expect((await pool.testKeyAt(0)).message).toBe(
    'Gemini không trả lời sau 8 giây. Hãy kiểm tra mạng rồi thử lại.',
  )
  vi.restoreAllMocks()
  vi.stubEnv('GOOGLE_GEMINI_BASE_URL', 'http://127.0.0.1:1')
  expect(await pool.testKeyAt(0)).toMatchObject({
    status: 'network',
    message: 'Không kết nối được với Gemini. Hãy kiểm tra mạng rồi thử lại.',
  })
  expect(await pool.testKeyAt(7)).toMatchObject({
    status: 'invalid',
    message: 'Không tìm thấy Key ở vị trí này.',
  })
  expect(asked).toEqual([])
})

test('calls spread over the keys; resting keys are the last resort', () => {
  vi.useFakeTimers()
  const pool = new CredentialService()
  pool.setGeminiApiKeys([A, B, C])
  expect([1, 2, 3, 4].map(() => pool.acquireGeminiApiKey())).toEqual([A, B, C, A])
  pool.releaseGeminiApiKey(C)
  pool.releaseGeminiApiKey(C)
  expect(pool.acquireGeminiApiKey()).toBe(C)

  pool.reportKeyFailure(A, 'auth_invalid')
  pool.reportKeyFailure(B, true)
  pool.reportKeyFailure(C)
  expect(pool.acquireGeminiApiKey()).toBe(C)
  expect(pool.acquireGeminiApiKey(new Set([C]))).toBe(B)
  expect(pool.pickNextGeminiApiKey()).toBe(C)
  expect(pool.getPoolStatus().hasActiveKey).toBe(true)
  vi.advanceTimersByTime(20_000)
  expect(pool.acquireGeminiApiKey(new Set([C]))).toBe(B)
  vi.advanceTimersByTime(580_000)
  expect(pool.acquireGeminiApiKey(new Set([B, C]))).toBe(A)
  vi.useRealTimers()
})

test('a locked key store costs no key', () => {
  const file = join(folderWith(), 'keys.json')
  const codec = reversing()
  new CredentialService(file, codec).setGeminiApiKeys([A, B])
  codec.locked = true
  const ENV = 'AIza-key-of-the-environment'
  vi.stubEnv('GEMINI_API_KEY', ENV)
  const pool = new CredentialService(file, codec)
  expect(pool.acquireGeminiApiKey()).toBe(ENV)
  expect(pool.getPoolStatus()).toEqual({
    totalKeys: 1,
    hasActiveKey: true,
    maskedKeys: ['AIza-k••••••ment'],
    warningMessage:
      'Có 2 Key đã lưu nhưng máy chưa giải mã được. Chúng vẫn được giữ; hãy nhập lại nếu cần dùng ngay.',
  })
  pool.addGeminiApiKeys(C)
  expect(pool.getPoolStatus().warningMessage).toMatch(/^Chưa lưu được Key vào máy: /)
  expect(pool.getPoolStatus().totalKeys).toBe(2)
  codec.locked = false
  // The page still knows C as the second key.
  expect(pool.getRawKeys()).toEqual([ENV, C, A, B])
  pool.removeGeminiApiKeyAt(1)
  expect(pool.getPoolStatus()).toEqual({
    totalKeys: 3,
    hasActiveKey: true,
    maskedKeys: [ENV, A, B].map(maskApiKey),
  })
  expect(new CredentialService(file, codec).getRawKeys()).toEqual([ENV, A, B])
})

test('a key store that asks for a password holds nobody up: what waits for it is made up for', async () => {
  const file = join(folderWith(), 'keys.json')
  new CredentialService(file, reversing()).setGeminiApiKeys(A)
  vi.useFakeTimers()
  const codec = reversing()
  codec.locked = true
  const answers: ((isOpen: boolean) => void)[] = []
  const answer = (isOpen: boolean) => {
    codec.locked = !isOpen
    answers.shift()!(isOpen)
  }
  const open = vi.fn(() =>
    codec.locked ? new Promise<boolean>((resolve) => answers.push(resolve)) : undefined,
  )
  const pool = new CredentialService(file, { ...codec, open })
  const told = vi.fn()
  pool.onStatusChange = told
  expect(pool.getPoolStatus()).toEqual({ totalKeys: 0, hasActiveKey: false, maskedKeys: [] })
  const script = pool.waitForStoredKeys(20_000)
  await vi.advanceTimersByTimeAsync(20_000)
  expect(await script).toBe(true)
  expect(told.mock.calls).toEqual([
    [expect.objectContaining({ warningMessage: expect.stringMatching(/^Có 1 Key/) })],
  ])

  pool.addGeminiApiKeys(B)
  expect(pool.getPoolStatus().warningMessage).toMatch(/^Thay đổi về Key sẽ được lưu khi bạn mở khóa/)
  expect(open).toHaveBeenCalledTimes(1)
  answer(true)
  await vi.advanceTimersByTimeAsync(0)
  expect(told).toHaveBeenLastCalledWith({
    totalKeys: 2,
    hasActiveKey: true,
    maskedKeys: [B, A].map(maskApiKey),
  })
  expect(new CredentialService(file, reversing()).getRawKeys()).toEqual([B, A])
  expect(await pool.waitForStoredKeys(20_000)).toBe(false)
  expect(log).not.toHaveBeenCalled()
  vi.useRealTimers()
})

test('entries that stay unreadable are written back until all keys are replaced', () => {
  const file = join(folderWith({ 'keys.json': '{"encryptedKeys":["broken"]}' }), 'keys.json')
  const codec: KeyCodec = {
    encrypt: (key) => `ok:${key}`,
    decrypt: (text) => {
      if (!text.startsWith('ok:')) throw new Error('foreign')
      return text.slice(3)
    },
  }
  const stored = () => JSON.parse(readFileSync(file, 'utf8')).encryptedKeys
  const pool = new CredentialService(file, codec)
  pool.addGeminiApiKeys(A)
  pool.removeGeminiApiKeyAt(1.5)
  expect(stored()).toEqual([`ok:${A}`, 'broken'])
  pool.removeGeminiApiKeyAt(0)
  expect(stored()).toEqual(['broken'])
  pool.setGeminiApiKeys(B)
  expect(stored()).toEqual([`ok:${B}`])
})

test('a damaged key file is kept beside the new one', () => {
  const root = folderWith({ 'keys.json': '{"encryptedKeys":["abc"', 'keys.json.bad': 'older' })
  const pool = new CredentialService(join(root, 'keys.json'), reversing())
  pool.addGeminiApiKeys(A)
  expect(readdirSync(root).sort()).toEqual(['keys.json', 'keys.json.bad', 'keys.json.bad-2'])
  expect(readFileSync(join(root, 'keys.json.bad-2'), 'utf8')).toBe('{"encryptedKeys":["abc"')
})

test('a change that can not be written is told, logged without the key, and made up for', () => {
  const root = folderWith({ blocked: 'a file where a folder should be' })
  const pool = new CredentialService(join(root, 'blocked', 'keys.json'), reversing())
  pool.addGeminiApiKeys([A, B])
  expect(pool.getPoolStatus().warningMessage).toMatch(/^Chưa lưu được Key vào máy: Key sẽ mất/)
  pool.removeGeminiApiKeyAt(0)
  expect(pool.getPoolStatus().warningMessage).toMatch(/^Chưa xóa được Key khỏi máy: Key sẽ hiện lại/)
  expect(JSON.stringify(log.mock.calls)).not.toContain(A.slice(0, 8))
  rmSync(join(root, 'blocked'))
  expect(pool.getPoolStatus()).not.toHaveProperty('warningMessage')
  expect(existsSync(join(root, 'blocked', 'keys.json'))).toBe(true)
})

test('keys of the environment serve when none are stored, and are not stored', () => {
  vi.stubEnv('GEMINI_API_KEY', `${A},${B}`)
  const root = folderWith()
  const pool = new CredentialService(join(root, 'keys.json'), reversing())
  expect(pool.getRawKeys()).toEqual([A, B])
  expect(readdirSync(root)).toEqual([])
  mkdirSync(join(root, 'other'))
  writeFileSync(
    join(root, 'other', 'keys.json'),
    JSON.stringify({ encryptedKeys: [[...C].reverse().join('')] }),
  )
  expect(new CredentialService(join(root, 'other', 'keys.json'), reversing()).getRawKeys()).toEqual([C])
  expect(pool.getRecommendedAiConcurrency('gemini')).toBe(2)
})
