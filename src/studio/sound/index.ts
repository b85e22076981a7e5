export { SharedBgmCard } from './music/shared-bgm-card.tsx'
export { announceSound, onSoundStart, type SoundSource } from './playing/sound-turns.ts'
export {
  type AuditionedVoice,
  buildVoiceAuditionKey,
  isAnyVoiceAuditionPlaying,
  isVoiceAuditionReady,
  prefetchAuditionVoice,
  prefetchLanguageVoiceBatch,
  sceneAudioKey,
  setAuditionPlaybackRate,
  stopAuditionPlayback,
  toggleAuditionVoice,
  togglePlaySceneAudio,
  useAuditionPlayerState,
} from './playing/voice-audition.ts'
export { useCanClone } from './voice/clone/clone-builder.tsx'
export {
  canSpeak,
  type ListedVoice,
  TTS_ENGINES,
  voicePool,
  whySilent,
} from './voice/voice-lists.ts'
export { VoiceStudioCard } from './voice/voice-studio-card.tsx'
