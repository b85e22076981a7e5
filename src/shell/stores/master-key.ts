import { randomBytes } from 'node:crypto'
import { existsSync, readFileSync } from 'node:fs'
import { join } from 'node:path'
import { writeFileAtomicSync } from '../../host/index.ts'
import { API_KEYS_FILENAME, MASTER_KEY_FILENAME } from './file-names.ts'
import { PROTECTED_PREFIX } from './key-codec.ts'

const KEY_BYTES = 32

/** The system's own place for secrets. It answers null when it has none, and rejects while it is locked. */
export interface SecretStore {
  read(): Promise<string | null>
  write(secret: string): Promise<void>
}

/** The key store of this desktop. */
export async function systemSecretStore(): Promise<SecretStore> {
  const { AsyncEntry } = await import('@napi-rs/keyring')
  // On Linux the library would otherwise fall back to memory that a restart empties, and every key with it.
  const options = process.platform === 'linux' ? { linux: { store: 'secret-service' as const } } : undefined
  const entry = new AsyncEntry('Lumetra', 'master-key', options)
  return { read: () => entry.getPassword(), write: (secret) => entry.setPassword(secret) }
}

function hasProtectedKeys(userDataDir: string): boolean {
  const file = join(userDataDir, API_KEYS_FILENAME)
  return existsSync(file) && readFileSync(file, 'utf8').includes(PROTECTED_PREFIX)
}

/**
 * The key that protects all others. It lies in the system's key store, or in a file where there is no such store.
 * A locked store is no missing one: a new key would make everything unreadable that the old one protects.
 */
export async function loadMasterKey(
  userDataDir: string,
  openStore: (() => Promise<SecretStore>) | undefined,
): Promise<Buffer> {
  const file = join(userDataDir, MASTER_KEY_FILENAME)
  if (existsSync(file)) return Buffer.from(readFileSync(file, 'utf8').trim(), 'base64')

  const fresh = randomBytes(KEY_BYTES)
  if (openStore) {
    try {
      const store = await openStore()
      const secret = await store.read()
      if (secret !== null) return Buffer.from(secret, 'base64')
      await store.write(fresh.toString('base64'))
      return fresh
    } catch (error) {
      if (hasProtectedKeys(userDataDir)) throw error
    }
  }
  writeFileAtomicSync(file, fresh.toString('base64'), { mode: 0o600 })
  return fresh
}
