export type { WorkerLimits } from '../host/index.ts'
export { removeUnusedSpeech, speechNamesIn } from './audio/speech-files.ts'
export { measureWavPcmDuration } from './audio/wav.ts'
export { findCpuProgram, findNaturalVoices } from './cpu/cpu-program.ts'
export { naturalSamplesFolder } from './cpu/cpu-voices.ts'
export { AUDITION_PRIORITY, type Engines, type SpeechEngine } from './engines.ts'
export { type Speech, startSpeech } from './start.ts'
export {
  applyPronunciationDictionaryForTts,
  loadPronunciationDictConfig,
  partBranchesFromAddresses,
  partNamesFromPrices,
  pronunciationDictWarning,
  savePronunciationDictConfig,
  withoutSilentSigns,
} from './text/index.ts'
export { CPU_SAMPLE_TEXT } from './voices/voice-catalog.ts'
