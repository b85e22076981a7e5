import { useMemo, useState } from 'react'
import {
  findSceneAsset,
  getTemplateById,
  isVideoPath,
  type MediaAsset,
  type Medium,
  resolveEffectiveNewsVisual,
  type Scene,
  seekSecondHalf,
  seenClipSec,
  sliceSharedClips,
} from '../../../shared/index.ts'
import { useLumetraStore } from '../../store/index.ts'
import type { SceneMetric } from '../scene-times.ts'
import { timeFirstClip, timeSecondClip } from './clip-timings.ts'
import { composeStage, type StageComposition } from './compose-stage.ts'
import type { MediumSize, MediumSource } from './stage-medium.tsx'
import type { ClipTiming } from './synced-video.tsx'

export interface SceneMedia {
  composition: StageComposition
  primary: MediumSource | null
  secondary: MediumSource | null
  /** Told when the page has loaded the scene's medium, for one that the project has no facts of. */
  onMeasured: (size: MediumSize) => void
}

const shapeOf = (path: string, size: MediumSize | undefined): Medium => ({
  width: size?.width ?? 0,
  height: size?.height ?? 0,
  isVideo: isVideoPath(path),
})

/** When the clips of a scene are seen; in the MP4, scenes that draw on one clip share it. */
function useClipTimings(
  metric: SceneMetric | undefined,
  assets: readonly MediaAsset[],
  leadSec: number | undefined,
): { first: ClipTiming; second: ClipTiming } {
  const scenes = useLumetraStore((studio) => studio.scenes)
  const slices = useMemo(() => sliceSharedClips(scenes, assets), [scenes, assets])
  const { inSec: sliceInSec, outSec: sliceOutSec, left: stretch } = (metric && slices[metric.index]) ?? {}
  const { startSec: leftFromSec, endSec: leftToSec } = stretch ?? {}
  const { startSec = 0, endSec = 0, transitionSec = 0 } = metric ?? {}
  const { inSec = 0, outSec = 0, isSoundbite = false } = metric?.scene ?? {}
  const seenSec = (metric && seenClipSec(metric.scene, assets)) || undefined
  const { secondaryMediaPath: mediaPath } = metric?.scene ?? {}
  const secondSec = mediaPath ? seenClipSec({ mediaPath }, assets) || undefined : seenSec
  // Not by the records of scene and slices: every edit makes new ones, and each new timing moves the clips.
  const left = useMemo(
    () =>
      leftFromSec === undefined || leftToSec === undefined
        ? undefined
        : { startSec: leftFromSec, endSec: leftToSec },
    [leftFromSec, leftToSec],
  )
  const first = useMemo(
    () =>
      timeFirstClip({ startSec, endSec, seenSec, inSec, outSec, isSoundbite, sliceInSec, sliceOutSec, left }),
    [startSec, endSec, seenSec, inSec, outSec, isSoundbite, sliceInSec, sliceOutSec, left],
  )
  const second = useMemo(() => {
    const pictureSec = endSec - startSec + transitionSec
    const seekSec =
      leadSec === undefined
        ? undefined
        : seekSecondHalf(inSec + leadSec, mediaPath ? undefined : left, pictureSec)
    return seekSec === undefined
      ? first
      : timeSecondClip({ startSec, endSec, seenSec: secondSec, inSec: seekSec })
  }, [first, startSec, endSec, transitionSec, secondSec, inSec, leadSec, mediaPath, left])
  return { first, second }
}

const NO_SCENE: Pick<Scene, 'phase' | 'isSoundbite' | 'motionStyle'> = {
  phase: 'hook',
  isSoundbite: false,
  motionStyle: 'blur_3zone',
}

/** The composition of a scene and the media in it. */
export function useSceneMedia(metric: SceneMetric | undefined): SceneMedia {
  const scene = metric?.scene
  const path = scene?.mediaPath ?? ''
  const secondPath = scene?.secondaryMediaPath || path
  const aspectRatio = useLumetraStore((studio) => studio.aspectRatio)
  const templateId = useLumetraStore((studio) => getTemplateById(studio.selectedTemplateId).id)
  const newsVisualConfig = useLumetraStore((studio) => studio.newsVisualConfig)
  const background = useLumetraStore((studio) => studio.customOverlay.background)
  const assets = useLumetraStore((studio) => studio.assets)
  const mediaAssetId = scene?.mediaAssetId
  const asset = useMemo(
    () => findSceneAsset({ mediaAssetId, mediaPath: path }, assets),
    [assets, path, mediaAssetId],
  )
  const [measured, setMeasured] = useState<{ path: string } & MediumSize>()

  const sceneIndex = metric?.index ?? 0
  const known = asset?.width ? asset : measured?.path === path ? measured : undefined
  const { phase, isSoundbite, motionStyle } = scene ?? NO_SCENE
  const { hookLayout } = resolveEffectiveNewsVisual(templateId, newsVisualConfig)
  const composition = useMemo(
    () =>
      composeStage({
        scene: { phase, isSoundbite, motionStyle },
        aspectRatio,
        templateId,
        sceneIndex,
        hookLayout,
        background,
        primary: path ? shapeOf(path, known) : null,
        secondary: secondPath ? shapeOf(secondPath, undefined) : null,
      }),
    [
      phase,
      isSoundbite,
      motionStyle,
      aspectRatio,
      templateId,
      sceneIndex,
      hookLayout,
      background,
      path,
      secondPath,
      known,
    ],
  )

  const leadSec = composition.windows.find(({ slot }) => slot === 'secondary')?.leadSec
  const timings = useClipTimings(metric, assets, scene?.secondaryMediaPath ? 0 : leadSec)
  return {
    composition,
    primary: path ? { path, isVideo: isVideoPath(path), timing: timings.first } : null,
    secondary: secondPath
      ? { path: secondPath, isVideo: isVideoPath(secondPath), timing: timings.second }
      : null,
    onMeasured: (size) => {
      if (!asset?.width) setMeasured({ path, ...size })
    },
  }
}
