export { announceSound, onSoundStart, type SoundSource } from './playback/sound-turns.ts'
export { usePlayTime } from './playback/use-play-time.ts'
export { findSceneAsset } from './scene-asset.ts'
export {
  buildSceneMetrics,
  findActiveMetric,
  resolveSeek,
  type SceneMetric,
  totalDurationOf,
} from './scene-times.ts'
export { StageViewport } from './stage-viewport.tsx'
