import { useMemo, useState } from 'react'
import {
  getDualStackSpecForTemplate,
  getTemplateById,
  isVideoPath,
  type MediaAsset,
  resolveEffectiveNewsVisual,
  resolveStagePlaybackTimeSec,
  type Scene,
  shareClips,
} from '../../shared/index.ts'
import { useLumetraStore } from '../store/index.ts'
import { composeStage, type StageComposition } from './compose-stage.ts'
import type { Medium } from './media-windows.ts'
import type { ClipTiming } from './playback/synced-video.tsx'
import type { SceneMetric } from './scene-times.ts'
import type { MediumSize, MediumSource } from './stage-medium.tsx'

/** How far the second half of a split is ahead when both halves show the same clip. */
const SPLIT_AHEAD_SEC = 1.5

export interface SceneMedia {
  composition: StageComposition
  primary: MediumSource | null
  secondary: MediumSource | null
  /** Told when the page has loaded the scene's medium, for one that the project has no facts of. */
  onMeasured: (size: MediumSize) => void
}

/** The project's facts of a medium. */
function findAsset(assets: readonly MediaAsset[], path: string, id?: string): MediaAsset | undefined {
  const key = path.toLowerCase()
  return assets.find((asset) => (id && asset.id === id) || asset.path.toLowerCase() === key)
}

const shapeOf = (path: string, size: MediumSize | undefined): Medium => ({
  width: size?.width ?? 0,
  height: size?.height ?? 0,
  isVideo: isVideoPath(path),
})

/** What a scene shows of its clip: in the MP4, scenes that draw on one clip share it. */
function useClipWindow(
  metric: SceneMetric | undefined,
  assets: readonly MediaAsset[],
): Pick<Scene, 'inSec' | 'outSec'> {
  const scenes = useLumetraStore((studio) => studio.scenes)
  const slices = useMemo(
    () =>
      shareClips(scenes, ({ mediaPath = '', mediaAssetId }) =>
        isVideoPath(mediaPath) ? (findAsset(assets, mediaPath, mediaAssetId)?.duration ?? 0) : 0,
      ),
    [scenes, assets],
  )
  const slice = metric && slices[metric.index]
  if (slice) return { inSec: slice.inSec, outSec: slice.outSec ?? 0 }
  return { inSec: metric?.scene.inSec ?? 0, outSec: metric?.scene.outSec ?? 0 }
}

/** Which moment of its clip a scene shows; a new record only when that changes. */
function useClipTiming(
  metric: SceneMetric | undefined,
  { inSec, outSec }: Pick<Scene, 'inSec' | 'outSec'>,
  aheadSec: number,
): ClipTiming {
  const isSoundbite = metric?.scene.isSoundbite
  const { startSec = 0, endSec = 0 } = metric ?? {}
  return useMemo(
    () => ({
      timeAt: (playTimeSec: number, clipSec: number) =>
        resolveStagePlaybackTimeSec(
          { inSec, outSec, isSoundbite },
          Math.max(0, playTimeSec - startSec) + aheadSec,
          clipSec,
        ),
      startSec,
      endSec,
      isHeld: aheadSec === 0,
    }),
    [inSec, outSec, isSoundbite, startSec, endSec, aheadSec],
  )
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
  const assetId = scene?.mediaAssetId
  const asset = useMemo(() => findAsset(assets, path, assetId), [assets, path, assetId])
  const [measured, setMeasured] = useState<{ path: string } & MediumSize>()

  const known = asset?.width ? asset : measured?.path === path ? measured : undefined
  const { phase, isSoundbite, motionStyle } = scene ?? NO_SCENE
  const { hookLayout } = resolveEffectiveNewsVisual(templateId, newsVisualConfig)
  const composition = useMemo(
    () =>
      composeStage({
        scene: { phase, isSoundbite, motionStyle },
        aspectRatio,
        templateId,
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
      hookLayout,
      background,
      path,
      secondPath,
      known,
    ],
  )

  const showsOneClip = !scene?.secondaryMediaPath && !getDualStackSpecForTemplate(templateId)
  const window = useClipWindow(metric, assets)
  const timing = useClipTiming(metric, window, 0)
  const secondTiming = useClipTiming(metric, window, showsOneClip ? SPLIT_AHEAD_SEC : 0)
  return {
    composition,
    primary: path ? { path, isVideo: isVideoPath(path), timing } : null,
    secondary: secondPath
      ? { path: secondPath, isVideo: isVideoPath(secondPath), timing: secondTiming }
      : null,
    onMeasured: (size) => {
      if (!asset?.width) setMeasured({ path, ...size })
    },
  }
}
