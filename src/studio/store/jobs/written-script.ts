import {
  applyScript,
  buildManualVideoScenes,
  computeSourceSignature,
  type DirectorOutcome,
  followNarrationMode,
  followScriptLanguage,
  isFirstTitle,
  isNameOfFile,
  isVideoPath,
  languageOfText,
  type MediaAsset,
  normalizeVideoNarrationMode,
  photosOfLines,
  type Scene,
  shortenToWords,
  splitSentences,
  translateCredit,
} from '../../../shared/index.ts'
import type { Answered, Change, Moment } from '../action-row.ts'
import type { ManualVideoScript } from '../actions.ts'
import { fileName, pathKey } from '../scenes/assets.ts'
import { beginOwnFilm } from '../scenes/demo-scenes.ts'
import type { StudioState } from '../state.ts'
import { setInputSourceMode } from './change-tab.ts'

/** Takes over the script that the director wrote; with its settings it is one step. */
export function applyDirectorResult(studio: StudioState, outcome: DirectorOutcome): Change {
  const written = applyScript(studio, outcome)
  return { ...written, demoVideoOpen: false, selectedSceneId: written.scenes?.[0]?.id ?? '' }
}

const LONGEST_TITLE = 64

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
  // That of a link is its address, or what somebody else wrote under the clip.
  const isOwnTitle =
    state.isTitleTyped || !(state.sourceUrl.trim() || isNameOfFile(state.projectTitle, state.assets))
  const shown = state.scenes.find((scene) => scene.mediaPath?.trim())
  const scenes = buildManualVideoScenes({
    rawScriptText: script.scriptText.normalize('NFC'),
    narrationMode: normalizeVideoNarrationMode(script.narrationMode ?? state.videoNarrationMode),
    projectTitle: isOwnTitle ? state.projectTitle : '',
    videoAssets,
    fallbackMediaPath: clip?.path ?? (jobPath || shown?.mediaPath),
    fallbackMediaAssetId: clip?.id ?? shown?.mediaAssetId,
    fallbackDurationSec: clip?.duration || job?.mediaDurationSec || shown?.estimatedDurationSec || 15,
    idPrefix: `scene-manual-${now}`,
  })
  if (photos.length < 2) return scenes
  const chosen = photosOfLines(
    scenes.map(({ ttsSpokenText }) => ttsSpokenText),
    photos.map(({ mediaPath = '' }) => fileName(mediaPath)),
  )
  return scenes.map((scene, line) => ({ ...scene, ...photos[chosen[line]!] }))
}

/** A typed script belongs to the video workspace. */
export function makeRoomForTypedScript(
  state: StudioState,
  _moment: Moment,
  { scriptText }: ManualVideoScript,
): Change {
  return scriptText.trim() ? setInputSourceMode(state, 'video') : null
}

/** Replaces the scenes by those of a typed script. */
export function applyManualVideoScript(
  state: StudioState,
  moment: Moment,
  script: ManualVideoScript,
): Answered<boolean> {
  const scenes = scenesOfTypedScript(state, moment, script)
  if (scenes.length === 0) return { answer: false }
  // Photos have no sound of their own that could follow the first line.
  const isTold = !scenes.some(({ isSoundbite }) => isSoundbite)
  const wished = normalizeVideoNarrationMode(script.narrationMode ?? state.videoNarrationMode)
  const videoNarrationMode = isTold ? 'full_commentary' : wished
  const [firstLine = ''] = splitSentences(scenes[0]!.ttsSpokenText)
  const change = {
    isDemoProject: false,
    ...beginOwnFilm(state, moment.now),
    videoNarrationMode,
    smartEditorialAuto: false,
    ...followNarrationMode(state, videoNarrationMode),
    isScriptEdited: true,
    ...(isFirstTitle(state.projectTitle) && {
      projectTitle: shortenToWords(firstLine.replace(/\.$/, ''), LONGEST_TITLE),
    }),
    scenes,
    selectedSceneId: scenes[0]!.id,
    playTimeSec: 0,
    isPlaying: false,
    lastAnalyzedUrl: state.sourceUrl.trim(),
  }
  const typed = { ...state, ...change }
  const language = followScriptLanguage(typed, languageOfText(script.scriptText))
  const spoken = { ...typed, ...language }
  const lastAnalyzedSignature = script.analyzedSignature ?? computeSourceSignature(spoken)
  return {
    answer: true,
    change: { ...change, ...language, ...translateCredit(spoken), lastAnalyzedSignature },
  }
}
