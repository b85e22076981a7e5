import {
  type AspectRatioId,
  changeEach,
  FIRST_TITLES,
  firstTitleOf,
  getTemplateById,
  type InputSourceMode,
  isAutoWebAsset,
  isVideoPath,
  type MediaAsset,
  type ModeWorkspaceSlice,
  normalizeVideoAspectRatio,
  patched,
  pick,
  type QueueJob,
  readFilmContents,
  resolveJobWorkspaceMode,
  type Scene,
  VIDEO_EXPORT_QUALITY_ORDER,
} from '../../../shared/index.ts'
import { CONTENTS_FIELDS, UNTOUCHED } from '../contents-table.ts'
import { getDemoScenesForTemplate } from '../scenes/demo-scenes.ts'
import { numberScenes } from '../scenes/scene-list.ts'
import { settingsOf } from '../settings-table.ts'
import type { StudioState } from '../state.ts'

/** The workspace on screen. */
export function liveWorkspaceMode(state: Pick<StudioState, 'inputSourceMode'>): InputSourceMode {
  return state.inputSourceMode === 'video' ? 'video' : 'article'
}

/** A new workspace of one input mode, showing the template's demo. */
export function createFreshModeWorkspaceSlice(
  mode: InputSourceMode,
  templateId: string,
  aspectRatio: AspectRatioId = '9:16',
): ModeWorkspaceSlice {
  const template = getTemplateById(templateId)
  const demo = getDemoScenesForTemplate(template.id, mode)
  const scenes = mode === 'article' ? demo.map((scene) => patched(scene, { isSoundbite: false })) : demo
  return {
    ...UNTOUCHED,
    isDemoProject: true,
    demoVideoOpen: true,
    aspectRatio: normalizeVideoAspectRatio(aspectRatio),
    projectTitle: firstTitleOf(mode, template.mode),
    sourceUrl: '',
    topicPrompt: '',
    harvestedPreview: null,
    assets: [],
    scenes,
    selectedSceneId: scenes[0]?.id ?? '',
    activeQueueJobId: null,
  }
}

/** The workspace on screen as a slice that can wait. */
export const captureLiveModeWorkspaceSlice = (state: StudioState): ModeWorkspaceSlice => ({
  ...pick(state, CONTENTS_FIELDS),
  settings: settingsOf(state),
  aspectRatio: normalizeVideoAspectRatio(state.aspectRatio),
})

/** The assets that an article may show: its pictures, and every file that the user added. */
function articleAssets(assets: readonly MediaAsset[]): MediaAsset[] {
  const kept = assets.filter((asset) => asset.kind === 'image' || !isAutoWebAsset(asset))
  return kept.length === assets.length ? (assets as MediaAsset[]) : kept
}

/**
 * Scenes as an article shows them. A clip that came with a harvest goes, and only a clip that the user
 * put in herself may play with its own sound.
 */
export function articleScenes(scenes: readonly Scene[], assets: readonly MediaAsset[]): Scene[] {
  return changeEach(scenes, (scene) => {
    if (!isVideoPath(scene.mediaPath)) return patched(scene, { isSoundbite: false })
    const id = scene.mediaAssetId ?? assets.find((asset) => asset.path === scene.mediaPath)?.id ?? ''
    if (!isAutoWebAsset({ id })) return scene
    return patched(scene, { isSoundbite: false, mediaPath: undefined, mediaAssetId: undefined })
  })
}

const asText = (value: unknown): string => (typeof value === 'string' ? value : '')

/** A waiting workspace made fit for the screen: what no longer exists or belongs elsewhere is gone. */
export function sanitizeModeWorkspaceSlice(
  mode: InputSourceMode,
  slice: ModeWorkspaceSlice | null | undefined,
  templateId: string,
  queue: readonly QueueJob[],
): ModeWorkspaceSlice {
  if (!slice) return createFreshModeWorkspaceSlice(mode, templateId)
  const openJob = queue.find(
    (job) => job.id === slice.activeQueueJobId && resolveJobWorkspaceMode(job) === mode,
  )
  if (slice.activeQueueJobId && !openJob) {
    return createFreshModeWorkspaceSlice(mode, templateId, slice.aspectRatio)
  }

  const isArticle = mode === 'article'
  const storedAssets = Array.isArray(slice.assets) ? slice.assets : []
  const storedScenes = Array.isArray(slice.scenes) ? slice.scenes : []
  // Sessions of the first release kept the article's demo in the video workspace.
  const isArticleDemo =
    !isArticle && slice.isDemoProject && storedScenes.some((scene) => scene.id.startsWith('scene-news-'))
  const ownScenes = storedScenes.length > 0 && !isArticleDemo
  const numbered = ownScenes ? numberScenes(storedScenes) : getDemoScenesForTemplate(templateId, mode)
  const scenes = isArticle ? articleScenes(numbered, storedAssets) : numbered
  const playTimeSec = Number(slice.playTimeSec)

  return {
    isDemoProject: Boolean(slice.isDemoProject),
    demoVideoOpen: Boolean(slice.demoVideoOpen),
    aspectRatio: normalizeVideoAspectRatio(slice.aspectRatio),
    projectTitle: asText(slice.projectTitle) || FIRST_TITLES[mode],
    sourceUrl: asText(slice.sourceUrl),
    topicPrompt: asText(slice.topicPrompt),
    lastAnalyzedUrl: asText(slice.lastAnalyzedUrl),
    lastAnalyzedSignature: asText(slice.lastAnalyzedSignature),
    harvestedPreview: isArticle ? (slice.harvestedPreview ?? null) : null,
    assets: isArticle ? articleAssets(storedAssets) : storedAssets,
    scenes,
    selectedSceneId: scenes.some((scene) => scene.id === slice.selectedSceneId)
      ? slice.selectedSceneId
      : (scenes[0]?.id ?? ''),
    activeQueueJobId: openJob?.id ?? null,
    projectDelogoRegions:
      !isArticle && Array.isArray(slice.projectDelogoRegions) ? slice.projectDelogoRegions : [],
    playTimeSec: playTimeSec > 0 && Number.isFinite(playTimeSec) ? playTimeSec : 0,
    lastExportPath: asText(slice.lastExportPath),
    lastSrtPath: asText(slice.lastSrtPath),
    lastCoverPath: asText(slice.lastCoverPath),
    lastCaptionPath: asText(slice.lastCaptionPath),
    filmContents: readFilmContents(slice.filmContents),
    filmQuality: VIDEO_EXPORT_QUALITY_ORDER.find((quality) => quality === slice.filmQuality) ?? '',
    isScriptEdited: Boolean(slice.isScriptEdited),
    isTitleTyped: Boolean(slice.isTitleTyped),
    isLanguageChosen: Boolean(slice.isLanguageChosen),
    scriptDraft: asText(slice.scriptDraft),
    studioChoices: slice.studioChoices ?? {},
    projectId: asText(slice.projectId),
    isCleared: Boolean(slice.isCleared),
    shop: null,
    ...(slice.settings && { settings: slice.settings }),
  }
}
