import { useLumetraStore } from '../../store/index.ts'
import { findActiveMetric, resolveSeek, type SceneMetric, totalDurationOf } from '../scene-times.ts'
import type { Narrators } from './narrators.ts'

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
 * Moves the play time on with every frame until the video ends, but never away from the voice; answers how to stop it.
 * Whoever sets the play time meanwhile lets it go on from there.
 */
export function runPlayClock(metrics: readonly SceneMetric[], narrators: Narrators): () => void {
  const studio = useLumetraStore.getState
  const totalSec = totalDurationOf(metrics)
  let shownSec = resolvePlayStart(metrics, studio().selectedSceneId, studio().playTimeSec)
  if (shownSec !== studio().playTimeSec) studio().setPlayTimeSec(shownSec)
  // Always counted from here: frames that come late or not at all don't slow the time down.
  const beginAt = (sec: number) => performance.now() - sec * 1000
  let beginMs = beginAt(shownSec)
  let frame = requestAnimationFrame(tick)

  function tick(): void {
    const { playTimeSec } = studio()
    if (playTimeSec !== shownSec) beginMs = beginAt(playTimeSec)
    let elapsedSec = Math.max(0, (performance.now() - beginMs) / 1000)
    const playing = metrics.find(({ endSec }) => elapsedSec < endSec)
    const limitSec = playing ? Math.max(playTimeSec, narrators.limitAt(playing, elapsedSec)) : elapsedSec
    if (elapsedSec > limitSec) {
      elapsedSec = limitSec
      beginMs = beginAt(limitSec)
    }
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
