import {
  DEFAULT_NEWS_VISUAL_CONFIG,
  DEFAULT_SUBTITLE_CONFIG,
  finiteOr,
  getDefaultHookLayoutForTemplate,
  getTemplateById,
  type InputSourceMode,
  mergeCustomOverlayWithDefaults,
  normalizeBgmSelectionIds,
  normalizeCustomDurationSec,
  normalizeGeminiModelChoice,
  normalizeTargetDurationPreset,
  normalizeTargetLanguage,
  normalizeVideoAspectRatio,
  normalizeVideoExportQuality,
  normalizeVideoNarrationMode,
  normalizeViralFormula,
} from '../../../shared/index.ts'
import type { Answered, Change, Moment } from '../action-row.ts'
import { makeRoom } from '../jobs/open-job.ts'
import { numberScenes } from '../scenes/scene-list.ts'
import type { StudioState } from '../state.ts'
import { readStoredEngine } from '../stored-engine.ts'
import { flagOr, listOf, overDefaults, recordOf, textOr, withoutNulls } from '../stored-values.ts'
import { readAssets, readBackdrops, readBrandKit, readScenes } from './stored-project.ts'

const PROJECT_FIELDS = [
  'projectTitle',
  'mode',
  'aspectRatio',
  'selectedTemplateId',
  'brandKit',
  'sourceUrl',
  'topicPrompt',
  'inputSourceMode',
  'enrichRelatedMedia',
  'commentaryStyle',
  'targetLanguage',
  'ttsEngine',
  'viralFormula',
  'videoNarrationMode',
  'smartEditorialAuto',
  'targetDurationPreset',
  'customDurationSec',
  'autoCtaEnding',
  'autoOcrOnHarvest',
  'recreateVideoParams',
  'customOverlay',
  'customBackgroundLibrary',
  'subtitleConfig',
  'newsVisualConfig',
  'assets',
  'scenes',
  'voiceId',
  'voiceSpeed',
  'customVoiceWavPath',
  'geminiModel',
  'bgmId',
  'bgmIds',
  'bgmPlayMode',
  'customBgmPath',
  'bgmVolumeDb',
  'sfxEnabled',
  'projectDelogoRegions',
  'voiceCustomizedByUser',
  'bgmCustomizedByUser',
] as const satisfies readonly (keyof StudioState)[]

/** The open project and its settings as the text of a file. */
export function serializeProjectSnapshot(state: StudioState, { now }: Moment): Answered<string> {
  const fields = Object.fromEntries(PROJECT_FIELDS.map((field) => [field, state[field]]))
  return { answer: JSON.stringify({ version: 2, savedAt: new Date(now).toISOString(), ...fields }, null, 2) }
}

type ProjectFile = Partial<Record<keyof StudioState, unknown>>

function readProjectFile(text: string): ProjectFile | null {
  try {
    const file: ProjectFile = recordOf(withoutNulls(JSON.parse(text)))
    return Array.isArray(file.scenes) ? file : null
  } catch {
    return null // Whoever loads the file says that it is no project.
  }
}

const fileMode = (file: ProjectFile): InputSourceMode =>
  file.inputSourceMode === 'video' ? 'video' : 'article'

/** The workspace for which a project was made comes up first. */
export function makeRoomForProjectFile(state: StudioState, _moment: Moment, text: string): Change {
  const file = readProjectFile(text)
  return file && makeRoom(state, fileMode(file))
}

/** Replaces the project on screen by that of a file. */
export function loadProjectSnapshot(state: StudioState, text: string): Answered<boolean> {
  const file = readProjectFile(text)
  if (!file) return { answer: false }
  const template = getTemplateById(textOr(file.selectedTemplateId, 'news_60giay'))
  const targetLanguage = normalizeTargetLanguage(file.targetLanguage)
  const bgmId = textOr(file.bgmId, template.defaultBgmId)
  const scenes = numberScenes(readScenes(file.scenes))
  return {
    answer: true,
    change: {
      isDemoProject: false,
      demoVideoOpen: false,
      activeQueueJobId: null,
      harvestedPreview: null,
      isPlaying: false,
      playTimeSec: 0,
      projectTitle: textOr(file.projectTitle, 'Dự án đã lưu'),
      mode: file.mode === 'news' || file.mode === 'sales' ? file.mode : template.mode,
      aspectRatio: normalizeVideoAspectRatio(file.aspectRatio ?? state.aspectRatio),
      exportQuality: normalizeVideoExportQuality(file.exportQuality),
      selectedTemplateId: template.id,
      brandKit: readBrandKit(file.brandKit, state.brandKit),
      sourceUrl: textOr(file.sourceUrl, ''),
      topicPrompt: textOr(file.topicPrompt, ''),
      enrichRelatedMedia: Boolean(file.enrichRelatedMedia),
      autoCtaEnding: Boolean(file.autoCtaEnding),
      recreateVideoParams: Boolean(file.recreateVideoParams),
      commentaryStyle: textOr(file.commentaryStyle, 'news'),
      targetLanguage,
      ttsEngine: readStoredEngine(file.ttsEngine, file.voiceId, targetLanguage),
      viralFormula: normalizeViralFormula(file.viralFormula),
      videoNarrationMode: normalizeVideoNarrationMode(file.videoNarrationMode),
      targetDurationPreset: normalizeTargetDurationPreset(file.targetDurationPreset),
      customDurationSec: normalizeCustomDurationSec(file.customDurationSec),
      geminiModel: normalizeGeminiModelChoice(file.geminiModel),
      smartEditorialAuto: flagOr(file.smartEditorialAuto, true),
      autoOcrOnHarvest: flagOr(file.autoOcrOnHarvest, true),
      customOverlay: mergeCustomOverlayWithDefaults(file.customOverlay),
      customBackgroundLibrary: readBackdrops(file.customBackgroundLibrary, state.customBackgroundLibrary),
      subtitleConfig: overDefaults(DEFAULT_SUBTITLE_CONFIG, file.subtitleConfig),
      newsVisualConfig: overDefaults(
        { ...DEFAULT_NEWS_VISUAL_CONFIG, hookLayout: getDefaultHookLayoutForTemplate(template.id) },
        file.newsVisualConfig,
      ),
      assets: readAssets(file.assets),
      scenes,
      selectedSceneId: scenes[0]?.id ?? '',
      voiceId: textOr(file.voiceId, template.defaultVoiceId),
      voiceSpeed: finiteOr(file.voiceSpeed, template.defaultVoiceSpeed),
      customVoiceWavPath: textOr(file.customVoiceWavPath, ''),
      bgmId,
      bgmIds: normalizeBgmSelectionIds(listOf(file.bgmIds), bgmId),
      bgmPlayMode: file.bgmPlayMode === 'random' ? 'random' : 'sequential',
      customBgmPath: textOr(file.customBgmPath, ''),
      bgmVolumeDb: finiteOr(file.bgmVolumeDb, template.bgmDuckDb),
      sfxEnabled: flagOr(file.sfxEnabled, true),
      projectDelogoRegions: listOf(file.projectDelogoRegions),
      voiceCustomizedByUser: Boolean(file.voiceCustomizedByUser),
      bgmCustomizedByUser: Boolean(file.bgmCustomizedByUser),
      lastAnalyzedUrl: textOr(file.sourceUrl, '').trim(),
      lastAnalyzedSignature: '',
    },
  }
}
