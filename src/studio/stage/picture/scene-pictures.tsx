import { useCallback, useEffect, useMemo, useRef } from 'react'
import { changeBehind } from '../../../shared/index.ts'
import type { SceneOverlayRenderResult } from '../../overlay/index.ts'
import { classes } from '../../ui/index.ts'
import { OverlayCanvas } from '../overlay/overlay-canvas.tsx'
import { usePlayTime } from '../playback/use-play-time.ts'
import type { SceneMetric } from '../scene-times.ts'
import { endChange, showChange } from './scene-change.ts'
import { ScenePicture } from './scene-picture.tsx'
import { ScenePresenceContext, type StackedScene, useSceneStack } from './use-scene-stack.ts'

type SetReady = ReturnType<typeof useSceneStack>['setReady']
type OnPainted = (places: SceneOverlayRenderResult) => void

const toldNobody: OnPainted = () => {}

/** One scene with its overlay, as the MP4 has it. */
function StackedPicture({
  metric,
  isShown,
  isActive,
  isLeaving,
  setReady,
  onPainted,
}: StackedScene & { setReady: SetReady; onPainted: OnPainted }) {
  const layer = useRef<HTMLDivElement>(null)
  const { scene, index, endSec, transitionSec } = metric
  const setOwnReady = useCallback((isReady: boolean) => setReady(scene.id, isReady), [setReady, scene.id])
  const presence = useMemo(
    () => ({ isActive, isLeaving, setReady: setOwnReady }),
    [isActive, isLeaving, setOwnReady],
  )
  const change = useCallback(
    (playTimeSec: number) => {
      const left = 1 - (playTimeSec - endSec) / transitionSec
      if (layer.current && isLeaving && left > 0)
        showChange(layer.current, changeBehind(index), Math.min(1, left))
    },
    [isLeaving, endSec, transitionSec, index],
  )
  usePlayTime(change)
  useEffect(() => {
    const element = layer.current
    return () => {
      if (isLeaving && element) endChange(element)
    }
  }, [isLeaving])
  return (
    <div
      ref={layer}
      className={classes('stage-layer stage-scene', isLeaving && 'is-leaving', !isShown && 'is-hidden')}
    >
      <div className="stage-layer">
        <ScenePresenceContext value={presence}>
          <ScenePicture metric={metric} />
        </ScenePresenceContext>
        <OverlayCanvas scene={scene} onPainted={isActive && !isLeaving ? onPainted : toldNobody} />
      </div>
    </div>
  )
}

/** The active scene with its overlay, and those that come and go; while the video plays, the next one is loaded. */
export function ScenePictures({
  metrics,
  metric,
  onPainted,
}: {
  metrics: readonly SceneMetric[]
  metric: SceneMetric | undefined
  /** Told after every drawing where the elements of the overlay stand; must stay the same function. */
  onPainted: OnPainted
}) {
  const { stack, setReady } = useSceneStack(metrics, metric)
  if (!metric) return <ScenePicture metric={undefined} />
  return (
    <div className="stage-layer stage-scenes">
      {stack.map((scene) => (
        <StackedPicture key={scene.metric.scene.id} {...scene} setReady={setReady} onPainted={onPainted} />
      ))}
    </div>
  )
}
