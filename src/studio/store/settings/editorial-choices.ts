import {
  analyzeEditorialStrategy,
  type EditorialStrategyPlan,
  type MediaAsset,
  normalizeCustomDurationSec,
  normalizeTargetDurationPreset,
  normalizeVideoNarrationMode,
  type TargetDurationPreset,
  type VideoNarrationMode,
} from '../../../shared/index.ts'
import type { Change } from '../action-row.ts'
import { followInWaitingJobs } from '../jobs/waiting-jobs.ts'
import { changeEach, patched } from '../records.ts'
import type { StudioState } from '../state.ts'

/** How a video is narrated; a clip with its own sound is shown without subtitles. */
export function setVideoNarrationMode(state: StudioState, value: VideoNarrationMode): Change {
  const videoNarrationMode = normalizeVideoNarrationMode(value)
  return {
    videoNarrationMode,
    smartEditorialAuto: false,
    ...(videoNarrationMode === 'hook_then_original' && {
      subtitleConfig: { ...state.subtitleConfig, enabled: false },
    }),
  }
}

/** The wished length, which waiting jobs take over. */
export function setTargetDurationPreset(state: StudioState, value: TargetDurationPreset): Change {
  const targetDurationPreset = normalizeTargetDurationPreset(value)
  return {
    targetDurationPreset,
    smartEditorialAuto: false,
    queue: followInWaitingJobs(state.queue, { targetDurationPreset }),
  }
}

/** The wished length in seconds, which waiting jobs take over. */
export function setCustomDurationSec(state: StudioState, seconds: number): Change {
  const customDurationSec = normalizeCustomDurationSec(seconds)
  return {
    customDurationSec,
    smartEditorialAuto: false,
    queue: followInWaitingJobs(state.queue, { customDurationSec }),
  }
}

/** Whether the MP4 gets new parameters; waiting video jobs take it over. */
export function setRecreateVideoParams(state: StudioState, recreateVideoParams: boolean): Change {
  return {
    recreateVideoParams,
    queue: changeEach(state.queue, (job) =>
      job.status === 'idle' && job.inputSourceMode === 'video' && !job.snapshot
        ? patched(job, { recreateVideoParams })
        : job,
    ),
  }
}

/** What the planner proposes for the material of a project. */
export function planEditorialStrategy(
  state: StudioState,
  assets: MediaAsset[],
  currentNarrationMode: VideoNarrationMode = state.videoNarrationMode,
): EditorialStrategyPlan {
  return analyzeEditorialStrategy({
    inputSourceMode: state.inputSourceMode,
    assets,
    articleCharCount: state.harvestedPreview?.charCount || state.topicPrompt.trim().length,
    currentNarrationMode,
    currentDurationPreset: state.targetDurationPreset,
    currentCustomDurationSec: state.customDurationSec,
  })
}

/** The settings that a proposal asks for. */
export function followEditorialPlan(state: StudioState, plan: EditorialStrategyPlan): Partial<StudioState> {
  return {
    videoNarrationMode: plan.recommendedNarrationMode,
    targetDurationPreset: plan.recommendedDurationPreset,
    customDurationSec: plan.recommendedDurationSec,
    subtitleConfig: { ...state.subtitleConfig, enabled: plan.recommendedSubtitlesEnabled },
  }
}

function planForProject(state: StudioState): EditorialStrategyPlan {
  return state.inputSourceMode === 'video'
    ? planEditorialStrategy(state, state.assets)
    : planEditorialStrategy(
        state,
        state.assets.filter((asset) => asset.kind === 'image'),
        'full_commentary',
      )
}

/** Lets the studio choose length and narration by the material. */
export function applyEditorialRecommendation(state: StudioState): Change {
  const { videoNarrationMode, ...followed } = followEditorialPlan(state, planForProject(state))
  return {
    smartEditorialAuto: true,
    ...followed,
    ...(state.inputSourceMode === 'video' && { videoNarrationMode }),
  }
}

/** Switches the studio's own choice on or off; without material it has nothing to choose yet. */
export function setSmartEditorialAuto(state: StudioState, enabled: boolean): Change {
  if (!enabled) return { smartEditorialAuto: false }
  return planForProject(state).tier === 'empty'
    ? { smartEditorialAuto: true }
    : applyEditorialRecommendation(state)
}
