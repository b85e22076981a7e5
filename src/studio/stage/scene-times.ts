import { clamp, finiteOr, layEndToEnd, type Scene } from '../../shared/index.ts'
import { findActiveScene } from '../store/index.ts'

/** One scene on the timeline; times are seconds from the start of the video. */
export interface SceneMetric {
  scene: Scene
  index: number
  startSec: number
  durationSec: number
  endSec: number
  /** How long its picture runs on while it gives way to the next one. */
  transitionSec: number
}

/** The scenes end to end, without gaps. */
export function buildSceneMetrics(scenes: readonly Scene[]): SceneMetric[] {
  return layEndToEnd(scenes).map(({ startSec, durSec, transitionSec }, index) => ({
    ...{ scene: scenes[index]!, index, startSec, transitionSec },
    ...{ durationSec: durSec, endSec: startSec + durSec },
  }))
}

/** How long the whole video lasts. */
export function totalDurationOf(metrics: readonly SceneMetric[]): number {
  return metrics.at(-1)?.endSec ?? 0
}

/** The scene that is shown and edited, with its times. */
export function findActiveMetric(
  metrics: readonly SceneMetric[],
  selectedSceneId: string,
): SceneMetric | undefined {
  const active = findActiveScene({ scenes: metrics.map(({ scene }) => scene), selectedSceneId })
  return metrics.find(({ scene }) => scene === active)
}

/** Where a seek ends: a moment inside the video and the scene that plays there, at a cut the later one. */
export function resolveSeek(
  metrics: readonly SceneMetric[],
  wishedSec: number,
): { timeSec: number; sceneId: string | undefined } {
  const timeSec = clamp(finiteOr(wishedSec, 0), 0, totalDurationOf(metrics))
  const hit =
    metrics.find(({ startSec, endSec }) => startSec <= timeSec && timeSec < endSec) ?? metrics.at(-1)
  return { timeSec, sceneId: hit?.scene.id }
}
