import { existsSync, readFileSync } from 'node:fs'
import { putAsideAsBad, writeFileAtomicSync } from '../files/atomic-file.ts'

/** Turns a key into its stored form and back; both throw while the system's key store is locked. */
export interface KeyCodec {
  encrypt(key: string): string
  decrypt(stored: string): string
  /**
   * Asks the key store to open, unless it is open; settles with its answer, for which the user may have to type a
   * password.
   */
  open?(): Promise<boolean> | undefined
}

/** The entries of the key file, in their stored form; a damaged file is put aside. */
export function readKeyFile(file: string): string[] {
  if (!existsSync(file)) return []
  const text = readFileSync(file, 'utf8')
  try {
    const { encryptedKeys } = JSON.parse(text)
    if (Array.isArray(encryptedKeys)) return encryptedKeys.map(String)
  } catch {
    // Not JSON: kept beside the new file like any other foreign content.
  }
  putAsideAsBad(file)
  return []
}

/** Writes the key file whole or not at all; at no moment can another user read it. */
export function writeKeyFile(file: string, encryptedKeys: string[]): void {
  writeFileAtomicSync(file, JSON.stringify({ encryptedKeys }, null, 2), { mode: 0o600 })
}
