export { SharedBgmCard } from './music/shared-bgm-card.tsx'
export { announceSound, onSoundStart, type SoundSource } from './playing/sound-turns.ts'
export { VoiceStudioCard } from './voice/voice-studio-card.tsx'
