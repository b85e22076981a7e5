import { useCallback, useMemo } from 'react'
import { useLumetraStore } from '../../store/index.ts'
import type { SceneMetric } from '../scene-times.ts'
import { ScenePicture } from './scene-picture.tsx'
import { ScenePresenceContext, type StackedScene, useSceneStack } from './use-scene-stack.ts'

type SetReady = ReturnType<typeof useSceneStack>['setReady']

function StackedPicture({ metric, isShown, isActive, setReady }: StackedScene & { setReady: SetReady }) {
  const sceneId = metric.scene.id
  const setOwnReady = useCallback((isReady: boolean) => setReady(sceneId, isReady), [setReady, sceneId])
  const presence = useMemo(() => ({ isActive, setReady: setOwnReady }), [isActive, setOwnReady])
  return (
    <ScenePresenceContext value={presence}>
      <ScenePicture metric={metric} isShown={isShown} />
    </ScenePresenceContext>
  )
}

/** The pictures of the active scene; while the video plays, those of the next one are loaded behind them. */
export function ScenePictures({
  metric,
  next,
}: {
  metric: SceneMetric | undefined
  next: SceneMetric | undefined
}) {
  const isPlaying = useLumetraStore((studio) => studio.isPlaying)
  const { stack, setReady } = useSceneStack(metric, isPlaying ? next : undefined)
  if (!metric) return <ScenePicture metric={undefined} isShown />
  return stack.map((scene) => <StackedPicture key={scene.metric.scene.id} {...scene} setReady={setReady} />)
}
