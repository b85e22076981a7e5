import { useLumetraStore } from '../../store/index.ts'
import { resolveSeek, type SceneMetric, totalDurationOf } from '../scene-times.ts'

/** Moves the play time on with every frame until the video ends; answers how to stop it. */
export function runPlayClock(metrics: readonly SceneMetric[]): () => void {
  const studio = useLumetraStore.getState
  const totalSec = totalDurationOf(metrics)
  const { playTimeSec } = studio()
  // Always counted from here: frames that come late or not at all don't slow the time down.
  const beginMs = performance.now() - (playTimeSec >= totalSec ? 0 : playTimeSec) * 1000
  let frame = requestAnimationFrame(tick)

  function tick(): void {
    const elapsedSec = Math.max(0, (performance.now() - beginMs) / 1000)
    if (elapsedSec >= totalSec) {
      studio().setIsPlaying(false)
      studio().setPlayTimeSec(0)
      studio().selectScene(metrics[0]?.scene.id ?? '')
      return
    }
    studio().setPlayTimeSec(elapsedSec)
    const { sceneId } = resolveSeek(metrics, elapsedSec)
    if (sceneId && sceneId !== studio().selectedSceneId) studio().selectScene(sceneId)
    frame = requestAnimationFrame(tick)
  }
  return () => cancelAnimationFrame(frame)
}
