import { useLumetraStore } from '../../store/index.ts'
import { findActiveMetric, resolveSeek, type SceneMetric, totalDurationOf } from '../scene-times.ts'

/** Where playing begins: at the playhead, or where the scene on the stage begins when it stands outside of it. */
export function resolvePlayStart(
  metrics: readonly SceneMetric[],
  selectedSceneId: string,
  playTimeSec: number,
): number {
  const shown = findActiveMetric(metrics, selectedSceneId)
  if (!shown) return 0
  const isInside = playTimeSec >= shown.startSec && playTimeSec < shown.endSec
  if (isInside) return playTimeSec
  // The film has been played to its end.
  const isOver = shown.index === metrics.length - 1 && playTimeSec >= shown.endSec
  return isOver ? 0 : shown.startSec
}

/**
 * Moves the play time on with every frame until the video ends; answers how to stop it. Whoever sets the play time
 * meanwhile lets it go on from there.
 */
export function runPlayClock(metrics: readonly SceneMetric[]): () => void {
  const studio = useLumetraStore.getState
  const totalSec = totalDurationOf(metrics)
  let shownSec = resolvePlayStart(metrics, studio().selectedSceneId, studio().playTimeSec)
  if (shownSec !== studio().playTimeSec) studio().setPlayTimeSec(shownSec)
  // Always counted from here: frames that come late or not at all don't slow the time down.
  let beginMs = performance.now() - shownSec * 1000
  let frame = requestAnimationFrame(tick)

  function tick(): void {
    const { playTimeSec } = studio()
    if (playTimeSec !== shownSec) beginMs = performance.now() - playTimeSec * 1000
    const elapsedSec = Math.max(0, (performance.now() - beginMs) / 1000)
    if (elapsedSec >= totalSec) {
      studio().setIsPlaying(false)
      studio().setPlayTimeSec(0)
      studio().selectScene(metrics[0]?.scene.id ?? '')
      return
    }
    shownSec = elapsedSec
    studio().setPlayTimeSec(elapsedSec)
    const { sceneId } = resolveSeek(metrics, elapsedSec)
    if (sceneId && sceneId !== studio().selectedSceneId) studio().selectScene(sceneId)
    frame = requestAnimationFrame(tick)
  }
  return () => cancelAnimationFrame(frame)
}
