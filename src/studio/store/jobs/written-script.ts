import {
  buildManualVideoScenes,
  creditProject,
  ensureBackdrop,
  followNarrationMode,
  followPlanner,
  isAutoWebAsset,
  isVideoPath,
  type MediaAsset,
  normalizeVideoNarrationMode,
  type Scene,
} from '../../../shared/index.ts'
import type { Answered, Change, Moment } from '../action-row.ts'
import type { DirectorOutcome, ManualVideoScript } from '../actions.ts'
import { patched } from '../records.ts'
import { mergeAssets, pathKey } from '../scenes/assets.ts'
import { numberScenes } from '../scenes/scene-list.ts'
import type { StudioState } from '../state.ts'
import { makeRoom, syncActiveStudioToQueueJob } from './open-job.ts'

/** Takes over the script that the director wrote; with its settings it is one step. */
export function applyDirectorResult(studio: StudioState, outcome: DirectorOutcome): Change {
  const { writtenFrom } = outcome
  if (!writtenFrom) return takeScript(studio, outcome)
  const { material, wishes } = writtenFrom
  // Who chose a length or a narration meanwhile keeps it.
  const isSmart = wishes.isSmart && studio.smartEditorialAuto
  const planned = followPlanner(studio, material, { ...wishes, isSmart })
  const written = { ...planned, ...takeScript({ ...studio, ...planned }, outcome) }
  return { ...written, ...ensureBackdrop({ ...studio, ...written }) }
}

function takeScript(state: StudioState, outcome: DirectorOutcome): Partial<StudioState> {
  const { result, newAssets = [], newDelogoRegions = [], replaceAutoWebAssets = false } = outcome
  const kept = replaceAutoWebAssets ? state.assets.filter((asset) => !isAutoWebAsset(asset)) : state.assets
  const scenes = numberScenes(result.scenes).map((scene) => {
    const found = isVideoPath(scene.mediaPath) && newDelogoRegions.length > 0 ? newDelogoRegions : undefined
    return patched(scene, { delogoRegions: scene.delogoRegions?.length ? scene.delogoRegions : found })
  })
  return {
    isDemoProject: false,
    demoVideoOpen: false,
    projectTitle: result.projectTitle || state.projectTitle,
    assets: mergeAssets(mergeAssets(kept, newAssets), result.enrichedAssets ?? []),
    ...creditProject(state, {
      siteName: result.suggestedSourceLabel,
      publishedDateText: result.suggestedDateBadge,
    }),
    isScriptEdited: false,
    scenes,
    selectedSceneId: scenes[0]?.id ?? '',
    projectDelogoRegions: replaceAutoWebAssets ? [] : state.projectDelogoRegions,
    lastAnalyzedUrl: outcome.analyzedUrl ?? state.sourceUrl.trim(),
    lastAnalyzedSignature: outcome.analyzedSignature ?? state.lastAnalyzedSignature,
  }
}

type ShownMedium = Pick<Scene, 'mediaPath' | 'mediaAssetId'>

/** The photos of a timeline that shows nothing else, each once. */
function photosOnTimeline(scenes: readonly Scene[]): ShownMedium[] {
  const shown = scenes.filter((scene) => scene.mediaPath?.trim())
  if (shown.some((scene) => isVideoPath(scene.mediaPath))) return []
  const photos = new Map(shown.map(({ mediaPath, mediaAssetId }) => [mediaPath, { mediaPath, mediaAssetId }]))
  return [...photos.values()]
}

/** The typed script as scenes over the project's clips or photos; none when the text holds nothing to say. */
function scenesOfTypedScript(state: StudioState, { now }: Moment, script: ManualVideoScript): Scene[] {
  const job = state.queue.find(({ id }) => id === state.activeQueueJobId)
  const jobPath = job?.sourceType === 'files' ? job.sourceInput : ''
  const clips = state.assets.filter((asset) => asset.kind === 'video' && asset.path?.trim())
  const ownClips = clips.filter((clip) => pathKey(clip.path) === pathKey(jobPath))
  // The project's media may still hold clips of other jobs.
  const photos = jobPath ? [] : photosOnTimeline(state.scenes)
  const videoAssets: MediaAsset[] = photos.length > 0 ? [] : ownClips.length > 0 ? ownClips : clips
  const [clip] = videoAssets
  const shown = state.scenes.find((scene) => scene.mediaPath?.trim())
  const narrationMode = normalizeVideoNarrationMode(script.narrationMode ?? state.videoNarrationMode)
  const scenes = buildManualVideoScenes({
    rawScriptText: script.scriptText.normalize('NFC'),
    narrationMode,
    projectTitle: state.projectTitle,
    videoAssets,
    fallbackMediaPath: clip?.path ?? (jobPath || shown?.mediaPath),
    fallbackMediaAssetId: clip?.id ?? shown?.mediaAssetId,
    fallbackDurationSec: clip?.duration || job?.mediaDurationSec || shown?.estimatedDurationSec || 15,
    idPrefix: `scene-manual-${now}`,
  })
  if (photos.length < 2 || narrationMode !== 'full_commentary') return scenes
  return scenes.map((scene, line) => ({ ...scene, ...photos[line % photos.length] }))
}

/** A typed script belongs to the video workspace. */
export function makeRoomForTypedScript(
  state: StudioState,
  _moment: Moment,
  { scriptText }: ManualVideoScript,
): Change {
  return scriptText.trim() && state.inputSourceMode !== 'video' ? makeRoom(state, 'video') : null
}

/** Replaces the scenes by those of a typed script, also in the open job. */
export function applyManualVideoScript(
  state: StudioState,
  moment: Moment,
  script: ManualVideoScript,
): Answered<boolean> {
  const scenes = scenesOfTypedScript(state, moment, script)
  if (scenes.length === 0) return { answer: false }
  const videoNarrationMode = normalizeVideoNarrationMode(script.narrationMode ?? state.videoNarrationMode)
  const change: Partial<StudioState> = {
    isDemoProject: false,
    videoNarrationMode,
    smartEditorialAuto: false,
    ...followNarrationMode(state, videoNarrationMode),
    isScriptEdited: true,
    scenes,
    selectedSceneId: scenes[0]!.id,
    playTimeSec: 0,
    isPlaying: false,
    lastAnalyzedUrl: state.sourceUrl.trim(),
    lastAnalyzedSignature: script.analyzedSignature ?? state.lastAnalyzedSignature,
  }
  return { answer: true, change: { ...change, ...syncActiveStudioToQueueJob({ ...state, ...change }) } }
}
