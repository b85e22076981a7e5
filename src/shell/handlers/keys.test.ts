import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { StartContext } from './contract.ts'
import { keyHandlers } from './keys.ts'

const A = 'AIza-key-A-0001'
const B = 'AIza-key-B-0002'
const plain = { encrypt: (key: string) => key, decrypt: (key: string) => key }
const origin = { gone: false, push: () => {}, onOverlayReply: () => () => {} }

let userDataDir: string
let keys: ReturnType<typeof keyHandlers>
beforeEach(() => {
  vi.stubEnv('GEMINI_API_KEY', '')
  userDataDir = mkdtempSync(join(tmpdir(), 'keys-'))
  keys = keyHandlers({ userDataDir, pushToWindow: () => {} } as unknown as StartContext, plain)
  keys.saveGeminiApiKeys(origin, `${A}, ${B}`)
})
afterEach(() => {
  vi.unstubAllEnvs()
  rmSync(userDataDir, { recursive: true })
})

const count = async () => (await keys.getCredentialStatus()).totalKeys

test('a text without a key changes nothing and says so', async () => {
  const link = 'https://aistudio.google.com/apikey'
  for (const text of ['xin chào', 'Dán nhầm cả một câu dài vào ô này', link, ' ,;\n', null as never]) {
    expect(() => keys.saveGeminiApiKeys(origin, text)).toThrow('Các Key đã lưu vẫn còn nguyên')
    expect(() => keys.addGeminiApiKeys(origin, text)).toThrow('Không tìm thấy Key nào')
  }
  expect(await count()).toBe(2)
})

test('only a whole number names a key', async () => {
  for (const place of [null, undefined, '0', 0.5, Number.NaN, true, [], 2]) {
    keys.removeGeminiApiKeyAt(origin, place as never)
    expect(await keys.testGeminiApiKey(origin, place as never)).toMatchObject({ ok: false, latencyMs: 0 })
  }
  expect(await count()).toBe(2)
  expect(await keys.removeGeminiApiKeyAt(origin, 0)).toMatchObject({ totalKeys: 1 })
})
