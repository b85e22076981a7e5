import {
  analyzeEditorialStrategy,
  type EditorialStrategyPlan,
  followNarrationMode,
  gatherScriptMaterial,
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
import { findOpenJob } from '../article-address.ts'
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

/** What the planner proposes for a project: by its own media and text, as when its script is written. */
function planEditorialStrategy(state: StudioState): EditorialStrategyPlan {
  const { assets, body } = gatherScriptMaterial(state, findOpenJob(state))
  return analyzeEditorialStrategy({
    inputSourceMode: state.inputSourceMode,
    assets,
    articleCharCount: body.length || state.topicPrompt.trim().length,
    currentNarrationMode: state.inputSourceMode === 'video' ? state.videoNarrationMode : 'full_commentary',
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
  const plan = planEditorialStrategy({ ...state, assets })
  return state.smartEditorialAuto && plan.tier !== 'empty' ? followEditorialPlan(state, plan) : {}
}

/** The length that the next script gets, and the media that count for it: the planner's while the studio chooses. */
export function lengthOfNextScript(
  state: StudioState,
): Pick<StudioState, 'targetDurationPreset' | 'customDurationSec' | 'assets'> {
  const { assets } = gatherScriptMaterial(state, findOpenJob(state))
  const plan = state.smartEditorialAuto ? planEditorialStrategy(state) : undefined
  if (!plan || plan.tier === 'empty') return { ...state, assets }
  const { recommendedDurationPreset, recommendedDurationSec } = plan
  return {
    targetDurationPreset: recommendedDurationPreset,
    customDurationSec: recommendedDurationSec,
    assets,
  }
}

/** Lets the studio choose length and narration by the material. */
export function applyEditorialRecommendation(state: StudioState): Change {
  return { smartEditorialAuto: true, ...followEditorialPlan(state, planEditorialStrategy(state)) }
}

/** Switches the studio's own choice on or off; without material it has nothing to choose yet. */
export function setSmartEditorialAuto(state: StudioState, enabled: boolean): Change {
  if (!enabled) return { smartEditorialAuto: false }
  return planEditorialStrategy(state).tier === 'empty'
    ? { smartEditorialAuto: true }
    : applyEditorialRecommendation(state)
}
