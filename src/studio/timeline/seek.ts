import { buildSceneMetrics, resolveSeek } from '../stage/index.ts'
import { useLumetraStore } from '../store/index.ts'

/** Moves the playhead, which stops the video and selects the scene that plays there. */
export function seekTimelineToSec(sec: number): void {
  const { scenes, isPlaying, selectedSceneId, setIsPlaying, setPlayTimeSec, selectScene } =
    useLumetraStore.getState()
  const { timeSec, sceneId } = resolveSeek(buildSceneMetrics(scenes), sec)
  if (isPlaying) setIsPlaying(false)
  setPlayTimeSec(timeSec)
  if (sceneId && sceneId !== selectedSceneId) selectScene(sceneId)
}
