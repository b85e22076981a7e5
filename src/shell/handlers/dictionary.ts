import {
  applyPronunciationDictionaryForTts,
  loadPronunciationDictConfig,
  pronunciationDictWarning,
  savePronunciationDictConfig,
  withoutSilentSigns,
} from '../../speech/index.ts'
import type { BridgeHandlers } from './contract.ts'

/** How narrations are read aloud: the user's dictionary and the test of a sentence. */
export function dictionaryHandlers() {
  return {
    getPronunciationDict: () => {
      const config = loadPronunciationDictConfig()
      const warning = pronunciationDictWarning()
      return { ok: true, config, ...(warning && { warning }) }
    },
    savePronunciationDict: async (_origin, config) => ({
      ok: true,
      config: await savePronunciationDictConfig(config),
    }),
    previewPronunciationDict: (_origin, request) => {
      const input = String(request?.text ?? '')
      const lang = String(request?.lang ?? 'vi-VN')
      const overrideConfig = typeof request?.config === 'object' ? request.config : undefined
      const output = applyPronunciationDictionaryForTts(withoutSilentSigns(input), lang, {
        overrideConfig,
        forPreview: true,
      })
      return { ok: true, input, output }
    },
  } satisfies Partial<BridgeHandlers>
}
