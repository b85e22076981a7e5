import { join } from 'node:path'
import { type CredentialService, initCredentialService, type KeyCodec } from '../../host/index.ts'
import { API_KEYS_FILENAME } from '../stores/file-names.ts'
import type { BridgeHandlers, StartContext } from './contract.ts'

/** Opens the user's Gemini keys and answers the key dialog. */
export function keyHandlers(context: StartContext, codec: KeyCodec): BridgeHandlers {
  const keys = initCredentialService(join(context.userDataDir, API_KEYS_FILENAME), codec)
  keys.onStatusChange = (status) => context.pushToWindow('onCredentialStatus', status)
  const changed = (change: (keys: CredentialService) => void) => {
    change(keys)
    return keys.getPoolStatus()
  }
  return {
    getCredentialStatus: () => keys.getPoolStatus(),
    saveGeminiApiKeys: (_origin, text) => changed((pool) => pool.setGeminiApiKeys(String(text ?? ''))),
    addGeminiApiKeys: (_origin, text) => changed((pool) => pool.addGeminiApiKeys(String(text ?? ''))),
    removeGeminiApiKeyAt: (_origin, index) => changed((pool) => pool.removeGeminiApiKeyAt(Number(index))),
    clearGeminiApiKeys: () => changed((pool) => pool.clearGeminiApiKeys()),
    testGeminiApiKey: (_origin, index) => keys.testKeyAt(Number(index)),
    testAllGeminiApiKeys: () => keys.testAllKeys(),
  }
}
