import { existsSync, mkdtempSync, rmSync, statSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { afterEach, beforeEach, expect, test } from 'vitest'
import { CredentialStoreCodec } from './key-codec.ts'
import { loadMasterKey, type SecretStore } from './master-key.ts'

const KEY = 'AIza-khóa-thử-0123456789'
let folder: string
beforeEach(() => {
  folder = mkdtempSync(join(tmpdir(), 'lumetra-khóa-'))
})
afterEach(() => rmSync(folder, { recursive: true }))

async function openCodec(store?: SecretStore) {
  const codec = new CredentialStoreCodec(() => loadMasterKey(folder, store))
  await codec.open()
  return codec
}
const locked: SecretStore = {
  read: () => Promise.reject(new Error('locked')),
  write: () => Promise.reject(new Error('locked')),
}
const memory = () => {
  let secret: string | null = null
  return {
    read: async () => secret,
    write: async (value: string) => {
      secret = value
    },
  }
}

test('keys survive a restart under a master key that only the user can read', async () => {
  const stored = (await openCodec()).encrypt(KEY)
  expect(stored).toMatch(/^dpapi:[A-Za-z0-9+/]+=*$/)
  expect(Buffer.from(stored.slice(6), 'base64').toString('latin1')).not.toContain('AIza')
  expect((await openCodec()).decrypt(stored)).toBe(KEY)
  expect(statSync(join(folder, 'master.key')).mode & 0o777).toBe(0o600)
  const changed = `${stored.slice(0, -6)}AAAAA=`
  await expect(openCodec().then((codec) => codec.decrypt(changed))).rejects.toThrow()
})

test('the system keeps the master key where it can', async () => {
  const store = memory()
  const stored = (await openCodec(store)).encrypt(KEY)
  expect((await openCodec(store)).decrypt(stored)).toBe(KEY)
  expect(existsSync(join(folder, 'master.key'))).toBe(false)
})

test('a locked store is waited for once keys depend on it, and replaced by a file before that', async () => {
  const stored = (await openCodec(memory())).encrypt(KEY)
  writeFileSync(join(folder, 'gemini-keys.json'), JSON.stringify({ encryptedKeys: [stored] }))
  const waiting = await openCodec(locked)
  expect(() => waiting.encrypt(KEY)).toThrow('đang bị khóa')
  expect(existsSync(join(folder, 'master.key'))).toBe(false)

  rmSync(join(folder, 'gemini-keys.json'))
  const first = await openCodec(locked)
  expect((await openCodec(locked)).decrypt(first.encrypt(KEY))).toBe(KEY)
})

test.each([`b64:${Buffer.from(KEY).toString('base64')}`, Buffer.from(KEY).toString('base64')])(
  'the older form %s is still read',
  async (stored) => {
    expect((await openCodec()).decrypt(stored)).toBe(KEY)
  },
)
