import {
  type ClipPlan,
  type MediaStretch,
  planBroll,
  resolveClipMoment,
  resolveClipSpeed,
  resolveStagePlaybackTimeSec,
  type Scene,
  wrapSeekSec,
} from '../../../shared/index.ts'
import type { ClipTiming } from './synced-video.tsx'

/** The stretch of the video in which a scene plays, and where it begins in its clip. */
interface SceneStretch extends Pick<Scene, 'inSec'> {
  startSec: number
  endSec: number
  /** Until when the clip has a picture; without it, to its end. */
  seenSec?: number
}

/** A clip that is played as the MP4 plays it: only as far as its picture reaches, though its sound may go on. */
function timeByPlan(
  { startSec, endSec, seenSec = Number.POSITIVE_INFINITY }: SceneStretch,
  isHeld: boolean,
  planFor: (clipSec: number) => ClipPlan,
): ClipTiming {
  return {
    startSec,
    endSec,
    isHeld,
    timeAt: (playTimeSec, fileSec) => {
      const clipSec = Math.min(seenSec, fileSec)
      return resolveClipMoment(planFor(clipSec), playTimeSec - startSec, clipSec)
    },
    runOf: (fileSec) => {
      const plan = planFor(Math.min(seenSec, fileSec))
      return { speed: resolveClipSpeed(plan), loops: plan.kind === 'loop' }
    },
  }
}

/** When the moments of a scene's own clip are seen. */
export function timeFirstClip(
  scene: SceneStretch &
    Pick<Scene, 'outSec' | 'isSoundbite'> & {
      sliceInSec?: number
      sliceOutSec?: number
      left?: MediaStretch | undefined
    },
): ClipTiming {
  const { startSec, endSec, sliceInSec, sliceOutSec, left } = scene
  if (scene.isSoundbite) {
    return {
      startSec,
      endSec,
      isHeld: true,
      timeAt: (playTimeSec, clipSec) => resolveStagePlaybackTimeSec(scene, playTimeSec - startSec, clipSec),
      runOf: () => ({ speed: 1, loops: false }),
    }
  }
  return timeByPlan(scene, true, (primaryDuration) =>
    planBroll({ scene, primaryDuration, sliceInSec, sliceOutSec, left }, endSec - startSec),
  )
}

/** When the moments of the clip in the second half of a split are seen: it plays on, whatever the scene shows of it. */
export function timeSecondClip(stretch: SceneStretch): ClipTiming {
  return timeByPlan(stretch, false, (clipSec) => ({
    kind: 'loop',
    seekSec: wrapSeekSec(stretch.inSec, clipSec),
  }))
}
