import { join } from 'node:path'
import {
  type CredentialService,
  holdsApiKey,
  initCredentialService,
  type KeyCodec,
} from '../../host/index.ts'
import { API_KEYS_FILENAME } from '../stores/file-names.ts'
import type { BridgeHandlers, StartContext } from './contract.ts'

const NO_KEY = 'Không tìm thấy Key nào trong nội dung vừa dán. Các Key đã lưu vẫn còn nguyên.'

/** The typed keys, unless the text holds none: a slip must not cost the stored ones. */
function typedKeys(text: unknown): string {
  if (typeof text !== 'string' || !holdsApiKey(text)) throw new Error(NO_KEY)
  return text
}

/** A key's place in the pool. The bridge carries what is no number as null, and that is not the first place. */
const placeOf = (index: unknown) => (Number.isInteger(index) ? (index as number) : -1)

/** Opens the user's Gemini keys and answers the key dialog. */
export function keyHandlers(context: StartContext, codec: KeyCodec) {
  const keys = initCredentialService(join(context.userDataDir, API_KEYS_FILENAME), codec)
  keys.onStatusChange = (status) => context.pushToWindow('onCredentialStatus', status)
  const changed = (change: (keys: CredentialService) => void) => {
    change(keys)
    return keys.getPoolStatus()
  }
  return {
    getCredentialStatus: () => keys.getPoolStatus(),
    saveGeminiApiKeys: (_origin, text) => changed((pool) => pool.setGeminiApiKeys(typedKeys(text))),
    addGeminiApiKeys: (_origin, text) => changed((pool) => pool.addGeminiApiKeys(typedKeys(text))),
    removeGeminiApiKeyAt: (_origin, index) => changed((pool) => pool.removeGeminiApiKeyAt(placeOf(index))),
    clearGeminiApiKeys: () => changed((pool) => pool.clearGeminiApiKeys()),
    testGeminiApiKey: (_origin, index) => keys.testKeyAt(placeOf(index)),
    testAllGeminiApiKeys: () => keys.testAllKeys(),
  } satisfies Partial<BridgeHandlers>
}
