import { createContext, useCallback, useState } from 'react'
import { useLumetraStore } from '../../store/index.ts'
import type { SceneMetric } from '../scene-times.ts'

/** How a scene's picture takes part in the stage. */
export interface ScenePresence {
  /** It is the scene of the play time, or still gives way to it; clips of the others stand still. */
  isActive: boolean
  /** It gives way to the next scene; its sound has ended. */
  isLeaving: boolean
  /** Told when its picture can be seen, or never will be, and when it leaves the page. */
  setReady: (isReady: boolean) => void
}

export const ScenePresenceContext = createContext<ScenePresence>({
  isActive: true,
  isLeaving: false,
  setReady: () => {},
})

export interface StackedScene {
  metric: SceneMetric
  isShown: boolean
  isActive: boolean
  /** It lies over the active scene and gives way to it. */
  isLeaving: boolean
}

/**
 * The scenes whose pictures are in the page: the active one, over it the one that gives way to it, behind it the next
 * one while the video plays, and the former one until the active one is loaded. So no cut shows an empty stage.
 */
export function useSceneStack(
  metrics: readonly SceneMetric[],
  active: SceneMetric | undefined,
): { stack: StackedScene[]; setReady: (sceneId: string, isReady: boolean) => void } {
  const isPlaying = useLumetraStore((studio) => studio.isPlaying)
  const previous = active && metrics[active.index - 1]
  const next = active && isPlaying ? metrics[active.index + 1] : undefined
  const [readyIds, setReadyIds] = useState<readonly string[]>([])
  const [shownId, setShownId] = useState(active?.scene.id)
  const setReady = useCallback(
    (sceneId: string, isReady: boolean) =>
      setReadyIds((before) => {
        if (before.includes(sceneId) === isReady) return before
        return isReady ? [...before, sceneId] : before.filter((id) => id !== sceneId)
      }),
    [],
  )
  const isReady = !active || readyIds.includes(active.scene.id)
  if (isReady && shownId !== active?.scene.id) setShownId(active?.scene.id)

  const isChanging = useLumetraStore(
    ({ playTimeSec, isPlaying }) =>
      previous !== undefined &&
      // Who selects a scene stands at its first moment, and wants to see it.
      (isPlaying ? playTimeSec >= previous.endSec : playTimeSec > previous.endSec) &&
      playTimeSec < previous.endSec + previous.transitionSec,
  )
  const leaving = isChanging ? previous : undefined

  // A former scene without media would say so in place of the one that is loading, and one of another project
  // would stand under the wrong headline. An edit may have given it another place and another part of its clip.
  const shown = metrics.find(({ scene }) => scene.id === shownId)
  const former = isReady || !shown?.scene.mediaPath || shown === active ? undefined : shown
  const seenId = (former ?? active)?.scene.id
  // Each scene once: the former one may also come next.
  const present = [former, next, active, leaving].filter((metric) => metric !== undefined)
  const stack = [...new Map(present.map((metric) => [metric.scene.id, metric])).values()]
    // Always in this order: a clip whose element is moved in the page stops.
    .toSorted((a, b) => a.index - b.index)
    .map((metric) => ({
      metric,
      isShown: metric.scene.id === seenId || metric === leaving,
      isActive: metric === active || metric === leaving,
      isLeaving: metric === leaving,
    }))
  return { stack, setReady }
}
