import { createContext, useCallback, useState } from 'react'
import { useLumetraStore } from '../../store/index.ts'
import type { SceneMetric } from '../scene-times.ts'

/** How a scene's picture takes part in the stage. */
export interface ScenePresence {
  /** It is the scene of the play time; clips of the others stand still. */
  isActive: boolean
  /** Told when its picture can be seen, or never will be, and when it leaves the page. */
  setReady: (isReady: boolean) => void
}

export const ScenePresenceContext = createContext<ScenePresence>({ isActive: true, setReady: () => {} })

export interface StackedScene {
  metric: SceneMetric
  isShown: boolean
  isActive: boolean
}

/**
 * The scenes whose pictures are in the page: the active one, behind it the next one while the video plays, and the
 * former one until the active one is loaded. So no cut shows an empty stage.
 */
export function useSceneStack(
  active: SceneMetric | undefined,
  next: SceneMetric | undefined,
): { stack: StackedScene[]; setReady: (sceneId: string, isReady: boolean) => void } {
  const [readyIds, setReadyIds] = useState<readonly string[]>([])
  const [shown, setShown] = useState(active)
  const setReady = useCallback(
    (sceneId: string, isReady: boolean) =>
      setReadyIds((before) => {
        if (before.includes(sceneId) === isReady) return before
        return isReady ? [...before, sceneId] : before.filter((id) => id !== sceneId)
      }),
    [],
  )
  const isReady = !active || readyIds.includes(active.scene.id)
  if (isReady && shown !== active) setShown(active)

  // A former scene without media would say so in place of the one that is loading, and one of another project
  // would stand under the wrong headline.
  const isOfProject = useLumetraStore((studio) => studio.scenes.some(({ id }) => id === shown?.scene.id))
  const canStay = isOfProject && Boolean(shown?.scene.mediaPath)
  const former = isReady || !canStay || shown?.scene.id === active.scene.id ? undefined : shown
  const shownId = (former ?? active)?.scene.id
  const stack = [former, active, next]
    .filter((metric) => metric !== undefined)
    .map((metric) => ({
      metric,
      isShown: metric.scene.id === shownId,
      isActive: metric === active,
    }))
  return { stack, setReady }
}
