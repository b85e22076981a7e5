import type { PointerEvent } from 'react'
import { computeScenePlaybackDurationSec, listClipPoints } from '../../shared/index.ts'
import { useLumetraStore } from '../store/index.ts'
import { followPointer } from '../ui/index.ts'
import { type ClipEdge, moveClipEdge, resolveLatestOut } from './cutting.ts'
import { pickScene, selectOnTimeline } from './seek.ts'

/**
 * Draws an edge of a clip until the button is released, also outside of the window. Every step counts from the press,
 * so that clips which move meanwhile don't disturb it.
 */
export function startTrimDrag(press: PointerEvent<Element>, sceneId: string, edge: ClipEdge): void {
  if (press.button !== 0) return
  press.stopPropagation()
  press.preventDefault()
  selectOnTimeline(sceneId)
  const { scenes, assets, timelineZoomPxPerSec } = useLumetraStore.getState()
  const index = scenes.findIndex(({ id }) => id === sceneId)
  const scene = scenes[index]
  if (!scene) return
  const { inSec } = listClipPoints(scenes, assets)[index]!
  // Where the scene ends on the ruler, which a clip that repeats never reaches.
  const outSec = inSec + computeScenePlaybackDurationSec(scene)
  const latestOutSec = Math.max(outSec, resolveLatestOut(scene, assets))

  const { currentTarget, clientX } = press
  const endStep = useLumetraStore.joinEdits()
  let hasMoved = false
  const move = (event: MouseEvent) => {
    hasMoved ||= event.clientX !== clientX
    // A press alone must not make a cut of what the scene shows by itself.
    if (!hasMoved) return
    const moved = moveClipEdge(
      edge,
      { inSec, outSec },
      latestOutSec,
      (event.clientX - clientX) / timelineZoomPxPerSec,
    )
    useLumetraStore.getState().trimSceneClip(sceneId, moved.inSec, moved.outSec)
  }
  followPointer(press, move, (release) => {
    endStep()
    const under = release && document.elementFromPoint(release.clientX, release.clientY)
    if (under && currentTarget.parentElement?.contains(under)) pickScene(sceneId)
  })
}
