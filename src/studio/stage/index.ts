export { usePlayTime } from './playback/use-play-time.ts'
export {
  buildSceneMetrics,
  findActiveMetric,
  resolveSeek,
  type SceneMetric,
  totalDurationOf,
} from './scene-times.ts'
export { isMonitorKeyBlocked } from './stage-keys.ts'
export { StageViewport } from './stage-viewport.tsx'
