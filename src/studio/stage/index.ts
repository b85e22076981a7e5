export { findSceneAsset } from './picture/scene-asset.ts'
export { usePlayTime } from './playback/use-play-time.ts'
export {
  buildSceneMetrics,
  findActiveMetric,
  resolveSeek,
  type SceneMetric,
  totalDurationOf,
} from './scene-times.ts'
export { StageViewport } from './stage-viewport.tsx'
