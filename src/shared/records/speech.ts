import type { Gender, TtsEngineId } from './ids.ts'
import type { Scene } from './media.ts'

export interface SceneTtsRequest {
  sceneId: string
  text: string
  voiceId: string
  ttsEngine?: TtsEngineId | string
  targetLanguage?: string
  speed?: number
  customRefWavPath?: string
}

export interface TtsSceneResult {
  ok: boolean
  sceneId: string
  wavPath?: string
  durationSec?: number
  cached?: boolean
  /** The voice that read the scene, when it isn't the chosen one. */
  usedVoice?: string
  /** The service broke off twice, so that the end of the text is missing. */
  incomplete?: boolean
  errorMessage?: string
}

/** The voice setting that all scenes of a batch share. */
export interface TtsBatchOptions {
  voiceId: string
  ttsEngine?: TtsEngineId | string
  targetLanguage?: string
  speed?: number
  customRefWavPath?: string
}

export interface TtsBatchProgressEvent {
  completed: number
  total: number
  sceneId: string
  message: string
}

export interface TtsBatchResult {
  ok: boolean
  results: TtsSceneResult[]
  updatedScenes: Scene[]
}

export interface BatchTtsRequest extends TtsBatchOptions {
  scenes: Scene[]
}

export interface AuditionRequest {
  voiceId: string
  ttsEngine?: TtsEngineId | string
  targetLanguage?: string
  sampleText?: string
  speed?: number
  customRefWavPath?: string
  priority?: number
  forceLive?: boolean
}

export interface AuditionResult {
  ok: boolean
  audioPath?: string
  dataUrl?: string
  cached?: boolean
  usedVoice?: string
  sampleText?: string
  source?: string
  errorMessage?: string
}

export type VoiceCategory = 'hot' | 'review' | 'podcast' | 'news' | 'science' | 'story'

/** One voice of any engine. */
export interface VoiceRecord {
  id: string
  name: string
  engine: TtsEngineId
  language: string
  locale?: string
  gender: Gender
  region: string
  style: string
  category?: VoiceCategory
  scope: string
  samplePath?: string
  sampleText: string
  refText?: string
  audioPath?: string
  createdAt?: string
}

export interface VoiceEngineStatus {
  edgeReady: boolean
  vieneuReady: boolean
  /** The CPU voices speak naturally; else the simple machine voice reads for them. */
  vieneuNatural?: boolean
  omniVoiceReady: boolean
  cudaAvailable: boolean
  edgeCount: number
  vieneuCount: number
  omniCount: number
  omniRuntimeRoot: string | null
}

export interface VoiceCatalogBundle {
  edgeVoices: VoiceRecord[]
  vieneuVoices: VoiceRecord[]
  omniVoices: VoiceRecord[]
  status: VoiceEngineStatus
}

/** A recording that was trimmed and cleaned for cloning. */
export interface CloneSample {
  ok: true
  tempAudioPath: string
  /** The automatic transcript; "" when there is none. */
  text: string
  /** Seconds of the prepared recording, one decimal. */
  duration: number
  /** Seconds of the chosen recording, one decimal. */
  origDuration: number
  trimmed: boolean
}

export type CloneSampleResult = CloneSample | { ok: false; errorMessage: string }

/** What the user gives for a cloned voice. */
export interface ClonedVoiceDraft {
  name: string
  refText: string
  /** Short code, such as "vi". */
  language: string
  gender: Gender
  sourceAudioPath: string
  engine: TtsEngineId | string
}

export interface PronunciationEntry {
  id: string
  from: string
  to: string
  enabled: boolean
  caseSensitive: boolean
}

export interface PronunciationRules {
  currency: boolean
  decimal: boolean
  fraction: boolean
  date: boolean
  time: boolean
  units: boolean
  custom: boolean
}

export interface PronunciationDictConfig {
  version: 1
  enabled: boolean
  rules: PronunciationRules
  entries: PronunciationEntry[]
}

export interface PronunciationDictResult {
  ok: true
  config: PronunciationDictConfig
  /** Says in Vietnamese that the stored dictionary is damaged. */
  warning?: string
}

export interface PronunciationPreviewRequest {
  text: string
  lang: string
  config?: PronunciationDictConfig
}

export interface PronunciationPreviewResult {
  ok: true
  input: string
  output: string
}
