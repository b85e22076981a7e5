import { randomBytes } from 'node:crypto'
import { existsSync, readFileSync } from 'node:fs'
import { join } from 'node:path'
import { fileURLToPath } from 'node:url'
import { runChild, writeFileAtomicSync } from '../../host/index.ts'
import { API_KEYS_FILENAME, MASTER_KEY_FILENAME } from './file-names.ts'
import { PROTECTED_PREFIX } from './key-codec.ts'

const KEY_BYTES = 32

/** The system's own place for secrets. It answers null when it has none, and rejects while it is locked. */
export interface SecretStore {
  read(): Promise<string | null>
  write(secret: string): Promise<void>
}

/** What the program that asks the key store is told to do. */
export type KeyStoreTask = 'read' | 'write'

/** Runs until the key store has answered; quitting the studio ends it with its question. */
async function askKeyStore(task: KeyStoreTask, secret?: string): Promise<string> {
  const program = fileURLToPath(new URL('./key-store-program.ts', import.meta.url))
  const { code, stdout, errorTail } = await runChild(process.execPath, [program, task], {
    input: secret ?? '',
  })
  if (code !== 0) throw new Error(errorTail || 'the key store was not asked to the end')
  return stdout.toString('utf8')
}

/**
 * The key store of this desktop. It may ask the user for a password and wait for as long as she does, and a thread
 * that waits for it could never be ended; so another process asks.
 */
export const systemSecretStore: SecretStore = {
  read: async () => (await askKeyStore('read')) || null,
  write: async (secret) => void (await askKeyStore('write', secret)),
}

function hasProtectedKeys(userDataDir: string): boolean {
  const file = join(userDataDir, API_KEYS_FILENAME)
  return existsSync(file) && readFileSync(file, 'utf8').includes(PROTECTED_PREFIX)
}

/**
 * The key that protects all others. It lies in the system's key store, or in a file where there is no such store.
 * A locked store is no missing one: a new key would make everything unreadable that the old one protects.
 */
export async function loadMasterKey(userDataDir: string, store: SecretStore | undefined): Promise<Buffer> {
  const file = join(userDataDir, MASTER_KEY_FILENAME)
  if (existsSync(file)) return Buffer.from(readFileSync(file, 'utf8').trim(), 'base64')

  const fresh = randomBytes(KEY_BYTES)
  if (store) {
    try {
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
