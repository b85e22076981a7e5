import {
  clamp,
  hasCustomBackdropOverride,
  isBottomFadeDeckBackground,
  isCustomBackgroundVideo,
  type OverlayBackgroundConfig,
  type StageLayoutMetrics,
} from '../../shared/index.ts'
import { fixed, numberOr } from '../filter-text.ts'
import type { TimelineRenderJob } from '../job.ts'
import type { WorkFiles } from './work-files.ts'

/** The backdrop settings of a project, worked out once for all its scenes. */
export interface ProjectBackdrop {
  background?: OverlayBackgroundConfig
  /** The backdrop fades out from the bottom to the top, over the scene's picture. */
  isFadeDeck: boolean
  /** The backdrop replaces the template's own look. */
  isOverride: boolean
  /** The user's own picture or video, when its file exists. */
  medium?: { path: string; isVideo: boolean; durationSec?: number }
  /** The filter that darkens the backdrop; empty when it stays as it is. */
  dim: string[]
}

function dimFilter(stage: StageLayoutMetrics, dimPercent: unknown): string[] {
  const dim = clamp(numberOr(dimPercent, 0) / 100, 0, 0.85)
  if (dim <= 0.005) return []
  return [`drawbox=x=0:y=0:w=${stage.width}:h=${stage.height}:color=black@${fixed(dim, 2)}:t=fill`]
}

/** Reads the backdrop settings of a job. */
export function readBackdrop(
  job: TimelineRenderJob,
  stage: StageLayoutMetrics,
  files: WorkFiles,
): ProjectBackdrop {
  const background = job.customOverlay?.background
  const path = background?.customMediaPath
  const hasMedium = background?.mode === 'custom_media' && files.exists(path)
  return {
    background,
    isFadeDeck: isBottomFadeDeckBackground(job.customOverlay),
    isOverride: hasCustomBackdropOverride(job.customOverlay),
    ...(hasMedium && {
      medium: {
        path,
        isVideo: job.customBgKind === 'video' || isCustomBackgroundVideo(background),
        durationSec: job.customBgDuration,
      },
    }),
    dim: dimFilter(stage, background?.dimPercent),
  }
}
