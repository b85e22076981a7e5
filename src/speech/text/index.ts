export {
  getPronunciationDictFilePath,
  loadPronunciationDictConfig,
  pronunciationDictWarning,
  savePronunciationDictConfig,
} from './dictionary.ts'
export { sanitizePronunciationDictConfig } from './dictionary-config.ts'
export { applyPronunciationDictionaryForTts, type SpokenTextOptions } from './spoken-text.ts'
export { resolvePunctuationTailPauseSec } from './tail-pause.ts'
