export * from './speech-phrases.ts'
export * from './subtitle-cues.ts'
export * from './subtitle-position.ts'
export * from './ticker-text.ts'
