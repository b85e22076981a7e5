import type { AuditionRequest, AuditionResult, SceneTtsRequest, TtsSceneResult } from '../shared/index.ts'

/** Where a batch stands when a scene begins. */
export interface SceneStart {
  /** Place of the scene among the spoken ones, from 1. */
  number: number
  total: number
  /** Scenes finished so far. */
  completed: number
  /** How many are spoken at the same time. */
  atOnce: number
}

/** What the user reads while a batch is spoken. */
export interface ProgressSentences {
  speaking(start: SceneStart): string
  spoken(completed: number, total: number): string
}

/** How urgent a sample is. Those fetched ahead never make the user wait for one that she clicked. */
export const AUDITION_PRIORITY = { clicked: 10, prefetched: 1 } as const

/** What turns a narration into a WAV file. */
export interface SpeechEngine {
  speak(request: SceneTtsRequest, preparedText?: string): Promise<TtsSceneResult>
  /** Longest text of one call; longer ones arrive in pieces that are joined afterwards. */
  maxChars?: number
  /** How many scenes of a batch are spoken at once. */
  batchWidth(sceneCount: number): number
  /** In which order a batch of these text lengths is spoken best; otherwise as given. */
  batchOrder?(lengths: number[]): number[]
  /** What the user should know about this voice setting, said with the progress. */
  batchNote?(options: { voiceId: string; customRefWavPath?: string }): string | undefined
  /** Its own progress sentences; otherwise the common ones. */
  progress?: ProgressSentences
  /** Speaks a sample of a voice. */
  audition?(request: AuditionRequest): Promise<AuditionResult>
}

export interface Engines {
  cpu: SpeechEngine
  edge?: SpeechEngine
  gpu?: SpeechEngine
}
