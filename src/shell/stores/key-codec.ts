import { createCipheriv, createDecipheriv, randomBytes } from 'node:crypto'
import type { KeyCodec } from '../../host/index.ts'

export const PROTECTED_PREFIX = 'dpapi:'
/** Older files hold keys that are only written in another alphabet. */
const ENCODED_PREFIX = 'b64:'
const CIPHER = 'aes-256-gcm'
const NONCE_BYTES = 12
const TAG_BYTES = 16

const LOCKED = 'Kho khóa của máy đang bị khóa. Hãy mở khóa rồi thử lại.'

/** Protects the user's API keys in their file. Until the master key is there, both directions throw. */
export class CredentialStoreCodec implements KeyCodec {
  readonly #load: () => Promise<Buffer>
  #masterKey: Buffer | undefined
  #loading: Promise<boolean> | undefined

  constructor(loadMasterKey: () => Promise<Buffer>) {
    this.#load = loadMasterKey
  }

  open(): Promise<boolean> | undefined {
    if (this.#masterKey) return undefined
    this.#loading ??= this.#load()
      .then((key) => {
        this.#masterKey = key
        return true
      })
      .catch((error: unknown) => {
        console.error('[lumetra] key store:', error instanceof Error ? error.message : error)
        return false
      })
      .finally(() => {
        // A store that was locked may be open at the next try.
        this.#loading = undefined
      })
    return this.#loading
  }

  encrypt(key: string): string {
    const nonce = randomBytes(NONCE_BYTES)
    const cipher = createCipheriv(CIPHER, this.#key(), nonce)
    const text = Buffer.concat([cipher.update(key, 'utf8'), cipher.final()])
    return PROTECTED_PREFIX + Buffer.concat([nonce, cipher.getAuthTag(), text]).toString('base64')
  }

  decrypt(stored: string): string {
    if (stored.startsWith(PROTECTED_PREFIX)) {
      const bytes = Buffer.from(stored.slice(PROTECTED_PREFIX.length), 'base64')
      const decipher = createDecipheriv(CIPHER, this.#key(), bytes.subarray(0, NONCE_BYTES))
      decipher.setAuthTag(bytes.subarray(NONCE_BYTES, NONCE_BYTES + TAG_BYTES))
      const text = bytes.subarray(NONCE_BYTES + TAG_BYTES)
      return Buffer.concat([decipher.update(text), decipher.final()]).toString('utf8')
    }
    const encoded = stored.startsWith(ENCODED_PREFIX) ? stored.slice(ENCODED_PREFIX.length) : stored
    return Buffer.from(encoded, 'base64').toString('utf8')
  }

  #key(): Buffer {
    if (!this.#masterKey) throw new Error(LOCKED)
    return this.#masterKey
  }
}
