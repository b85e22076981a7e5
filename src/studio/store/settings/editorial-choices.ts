import {
  analyzeEditorialStrategy,
  type EditorialStrategyPlan,
  followNarrationMode,
  joinsWebPictures,
  letStudioChoose,
  type MediaAsset,
  normalizeCustomDurationSec,
  normalizeTargetDurationPreset,
  normalizeVideoNarrationMode,
  type TargetDurationPreset,
  type VideoNarrationMode,
} from '../../../shared/index.ts'
import type { Change } from '../action-row.ts'
import type { StudioState } from '../state.ts'

/** How a video is narrated; a clip with its own sound is shown without subtitles. */
export function setVideoNarrationMode(state: StudioState, value: VideoNarrationMode): Change {
  const videoNarrationMode = normalizeVideoNarrationMode(value)
  return {
    videoNarrationMode,
    smartEditorialAuto: false,
    ...followNarrationMode(state, videoNarrationMode),
  }
}

/** The wished length, where it is known also in seconds. */
export function setTargetDurationPreset(
  _state: StudioState,
  value: TargetDurationPreset,
  seconds?: number,
): Change {
  return {
    targetDurationPreset: normalizeTargetDurationPreset(value),
    ...(seconds !== undefined && { customDurationSec: normalizeCustomDurationSec(seconds) }),
    smartEditorialAuto: false,
  }
}

/** The wished length in seconds. */
export function setCustomDurationSec(_state: StudioState, seconds: number): Change {
  return { customDurationSec: normalizeCustomDurationSec(seconds), smartEditorialAuto: false }
}

/** What the planner proposes for the material of a project. */
function planEditorialStrategy(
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
    enrichWebImages: joinsWebPictures(state),
  })
}

/** The settings that a proposal asks for, as choices of the studio's own. */
function followEditorialPlan(state: StudioState, plan: EditorialStrategyPlan): Partial<StudioState> {
  return letStudioChoose(
    state,
    ['videoNarrationMode', 'targetDurationPreset', 'customDurationSec', 'subtitleConfig.enabled'],
    (hers) => ({
      ...(state.inputSourceMode === 'video' && { videoNarrationMode: plan.recommendedNarrationMode }),
      targetDurationPreset: plan.recommendedDurationPreset,
      customDurationSec: plan.recommendedDurationSec,
      subtitleConfig: { ...hers.subtitleConfig, enabled: plan.recommendedSubtitlesEnabled },
    }),
  )
}

/** What changes when media join a project whose length and narration the studio chooses. */
export function followNewMedia(state: StudioState, assets: MediaAsset[]): Partial<StudioState> {
  const plan = planEditorialStrategy(state, assets)
  return state.smartEditorialAuto && plan.tier !== 'empty' ? followEditorialPlan(state, plan) : {}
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
  return { smartEditorialAuto: true, ...followEditorialPlan(state, planForProject(state)) }
}

/** Switches the studio's own choice on or off; without material it has nothing to choose yet. */
export function setSmartEditorialAuto(state: StudioState, enabled: boolean): Change {
  if (!enabled) return { smartEditorialAuto: false }
  return planForProject(state).tier === 'empty'
    ? { smartEditorialAuto: true }
    : applyEditorialRecommendation(state)
}
