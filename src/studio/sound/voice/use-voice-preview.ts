import type { TtsEngineId } from '../../../shared/index.ts'
import { tell, useLumetraStore } from '../../store/index.ts'
import {
  type AuditionFailure,
  buildVoiceAuditionKey,
  toggleAuditionVoice,
  useAuditionPlayerState,
} from '../playing/voice-audition.ts'
import type { ListedVoice } from './voice-lists.ts'

function tellFailure({ at, reason }: AuditionFailure): void {
  if (reason && at !== 'play') tell('error', reason)
  else if (at === 'request') tell('error', 'Lỗi nghe thử giọng đọc.', 'Voice audition failed.')
  else tell('error', 'Không thể phát mẫu giọng này.', 'Unable to play this voice sample.')
}

/** Lets voices of an engine and a language be heard, and tells which one is heard or awaited. */
export function useVoicePreview(engine: TtsEngineId, targetLanguage: string) {
  const { activeKey, loadingKey } = useAuditionPlayerState()
  // The recordings of CPU voices are Vietnamese.
  const hasSamples = engine !== 'vieneu' || targetLanguage === 'vi-VN'
  const auditioned = (voice: ListedVoice) => ({
    voiceId: voice.id,
    ttsEngine: engine,
    targetLanguage,
    samplePath: hasSamples ? voice.samplePath || voice.audioPath : undefined,
  })
  const keyOf = (voice: ListedVoice) => buildVoiceAuditionKey(auditioned(voice))
  return {
    play: (voice: ListedVoice) =>
      void toggleAuditionVoice({
        ...auditioned(voice),
        speed: useLumetraStore.getState().voiceSpeed,
        onFailure: tellFailure,
      }),
    isPlaying: (voice: ListedVoice) => keyOf(voice) === activeKey,
    isLoading: (voice: ListedVoice) => keyOf(voice) === loadingKey,
  }
}
