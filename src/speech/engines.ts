import type { SceneTtsRequest, TtsSceneResult } from '../shared/index.ts'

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
}

export interface Engines {
  cpu: SpeechEngine
  edge?: SpeechEngine
  gpu?: SpeechEngine
}
