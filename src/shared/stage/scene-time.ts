import { clamp, finiteOr } from '../numbers.ts'
import type { Scene } from '../records/index.ts'
import { changeEach } from '../values.ts'
import { computeCutTransitionSec } from './scene-changes.ts'

type SceneLengths = Pick<Scene, 'isSoundbite' | 'estimatedDurationSec'> &
  Partial<Pick<Scene, 'inSec' | 'outSec' | 'userTrimmed' | 'measuredAudioSec'>>

/** How long a scene lasts on the timeline, in seconds. */
export function computeScenePlaybackDurationSec(scene: SceneLengths): number {
  const windowSec = finiteOr(scene.outSec, 0) - finiteOr(scene.inSec, 0)
  const playsItsWindow = (scene.userTrimmed || scene.isSoundbite) && windowSec > 0
  const speechSec = finiteOr(scene.measuredAudioSec, 0) || finiteOr(scene.estimatedDurationSec, 0) || 4
  return Math.max(0.8, playsItsWindow ? windowSec : speechSec)
}

/** When a scene plays, in seconds from the start of the video. */
export interface SceneSpan {
  startSec: number
  durSec: number
  /** How long its picture runs on while it gives way to the next one. */
  transitionSec: number
}

/** The scenes end to end, without gaps. */
export function layEndToEnd(scenes: readonly SceneLengths[]): SceneSpan[] {
  const lengths = scenes.map(computeScenePlaybackDurationSec)
  let endSec = 0
  return lengths.map((durSec, index) => {
    const startSec = endSec
    endSec += durSec
    const next = lengths[index + 1]
    return { startSec, durSec, transitionSec: next === undefined ? 0 : computeCutTransitionSec(durSec, next) }
  })
}

/**
 * The moment of a scene's video that the preview shows at an offset into the scene. A soundbite
 * plays once and holds its last frame; any other clip loops inside its window.
 */
export function resolveStagePlaybackTimeSec(
  scene: Partial<Pick<Scene, 'inSec' | 'outSec' | 'isSoundbite'>>,
  offsetSec: number,
  mediaDurationSec?: number,
): number {
  const offset = Math.max(0, finiteOr(offsetSec, 0))
  const duration = finiteOr(mediaDurationSec, 0)
  const clipSec = duration > 0.2 ? duration : 0
  const inSec = clamp(
    finiteOr(scene.inSec, 0),
    0,
    clipSec ? Math.max(0, clipSec - 0.15) : Number.POSITIVE_INFINITY,
  )
  const outSec = finiteOr(scene.outSec, 0)
  const isBounded = outSec > inSec + 0.2
  const unboundedEnd = clipSec || inSec + offset + 1
  const end = isBounded ? Math.min(outSec, clipSec || outSec) : unboundedEnd

  if (scene.isSoundbite) {
    // The very end of a file decodes to nothing, so stop one frame before it.
    const lastFrame = clipSec ? Math.min(end, clipSec - 0.04) : end
    return Math.min(inSec + offset, Math.max(inSec, lastFrame))
  }
  const spanSec = Math.max(0.2, end - inSec)
  return inSec + (offset < spanSec ? offset : offset % spanSec)
}

/**
 * Scenes after they were voiced: one that was cut before lasts at least as long as the new narration that it got. A cut
 * made to the same narration stays.
 */
export const giveRoomToNewNarrations = (before: readonly Scene[], voiced: readonly Scene[]): Scene[] =>
  changeEach(voiced, (scene, index) => {
    const speechSec = finiteOr(scene.measuredAudioSec, 0)
    const isNew = scene.audioWavPath && scene.audioWavPath !== before[index]?.audioWavPath
    if (!isNew || scene.isSoundbite || computeScenePlaybackDurationSec(scene) >= speechSec) return scene
    const inSec = finiteOr(scene.inSec, 0)
    return {
      ...scene,
      outSec: inSec + speechSec,
      userTrimmed: false,
      sliceInSec: inSec,
      sliceOutSec: undefined,
    }
  })
