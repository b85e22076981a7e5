export { SharedBgmCard } from './shared-bgm-card.tsx'
export { VoiceStudioCard } from './voice-studio-card.tsx'
