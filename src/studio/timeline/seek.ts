import { buildSceneMetrics, resolveSeek } from '../stage/index.ts'
import { useLumetraStore } from '../store/index.ts'

/** Whoever points at a scene or a moment wants to see it, and means nothing that was selected on the stage before. */
function turnToTimeline(): void {
  const { demoVideoOpen, selectedStageTarget, setDemoVideoOpen, selectStageTarget } =
    useLumetraStore.getState()
  if (demoVideoOpen) setDemoVideoOpen(false)
  if (selectedStageTarget) selectStageTarget(null)
}

/** Moves the playhead, which stops the video and selects the scene that plays there. */
export function seekTimelineToSec(sec: number): void {
  turnToTimeline()
  const { scenes, isPlaying, selectedSceneId, setIsPlaying, setPlayTimeSec, selectScene } =
    useLumetraStore.getState()
  const { timeSec, sceneId } = resolveSeek(buildSceneMetrics(scenes), sec)
  if (isPlaying) setIsPlaying(false)
  setPlayTimeSec(timeSec)
  if (sceneId && sceneId !== selectedSceneId) selectScene(sceneId)
}

/** Selects a scene and moves the playhead to its start. */
export function pickScene(sceneId: string): void {
  const { scenes, selectScene } = useLumetraStore.getState()
  const metric = buildSceneMetrics(scenes).find(({ scene }) => scene.id === sceneId)
  if (!metric) return
  selectScene(sceneId)
  seekTimelineToSec(metric.startSec)
}

/** Selects a scene where it is; the playhead stays. */
export function selectOnTimeline(sceneId: string): void {
  turnToTimeline()
  useLumetraStore.getState().selectScene(sceneId)
}
