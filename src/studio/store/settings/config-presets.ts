/** No control of the studio leads to presets of settings yet: only code reaches them. */
import {
  type ConfigPreset,
  changeEach,
  copyBrandKitForProject,
  creditOf,
  DEFAULT_NEWS_VISUAL_CONFIG,
  DEFAULT_SUBTITLE_CONFIG,
  followScriptLanguage,
  getDefaultHookLayoutForTemplate,
  getTemplateById,
  languageOfSignature,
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
  type ProjectSettings,
  patched,
  readStoredEngine,
  showCredit,
  suggestCredit,
  withoutStudioChoices,
} from '../../../shared/index.ts'
import type { Answered, Change, Moment } from '../action-row.ts'
import type { StudioEnvironment } from '../environment.ts'
import { soundsAlike } from '../jobs/voice-settings.ts'
import { arrangeScenes, dropVoicedAudio } from '../scenes/scene-list.ts'
import { SETTINGS } from '../session/stored-snapshot.ts'
import type { StudioState } from '../state.ts'
import { flagOr, likeExample, overDefaults, withoutNulls } from '../stored-values.ts'
import { motionForTemplate } from './project-template.ts'

/** An example of every field. */
const PRESET: ConfigPreset = {
  ...SETTINGS,
  id: '',
  name: '',
  updatedAt: 0,
  exportQuality: '1080p',
  autoOcrOnHarvest: true,
  geminiModel: 'offline_local',
  outputDir: '',
}

/** The user's settings as a named set, without the project's content and what the studio chose for it. */
export function buildCurrentConfigPreset(
  studio: StudioState,
  { now, randomText }: Moment,
  name: string,
  id?: string,
): Answered<ConfigPreset> {
  const state = { ...studio, ...withoutStudioChoices(studio) }
  return {
    answer: {
      id: id || `cfg-${now}-${randomText(4)}`,
      name: name.trim() || `Cấu hình ${state.configPresets.length + 1}`,
      updatedAt: now,
      mode: state.mode,
      aspectRatio: state.aspectRatio,
      exportQuality: state.exportQuality,
      selectedTemplateId: state.selectedTemplateId,
      brandKit: state.brandKit,
      commentaryStyle: state.commentaryStyle,
      targetLanguage: state.targetLanguage,
      ttsEngine: state.ttsEngine,
      viralFormula: state.viralFormula,
      videoNarrationMode: state.videoNarrationMode,
      smartEditorialAuto: state.smartEditorialAuto,
      targetDurationPreset: state.targetDurationPreset,
      customDurationSec: state.customDurationSec,
      autoCtaEnding: state.autoCtaEnding,
      autoOcrOnHarvest: state.autoOcrOnHarvest,
      recreateVideoParams: state.recreateVideoParams,
      voiceId: state.voiceId,
      voiceSpeed: state.voiceSpeed,
      ...(state.customVoiceWavPath && { customVoiceWavPath: state.customVoiceWavPath }),
      geminiModel: state.geminiModel,
      bgmId: state.bgmId,
      bgmIds: state.bgmIds,
      bgmPlayMode: state.bgmPlayMode,
      ...(state.customBgmPath && { customBgmPath: state.customBgmPath }),
      bgmVolumeDb: state.bgmVolumeDb,
      sfxEnabled: state.sfxEnabled,
      ...(state.outputDir && { outputDir: state.outputDir }),
      customOverlay: state.customOverlay,
      subtitleConfig: state.subtitleConfig,
      newsVisualConfig: state.newsVisualConfig,
    },
  }
}

/** Sets the studio up as a preset says; the project's content stays. */
export function applyConfigPreset(state: StudioState, stored: ConfigPreset): Change {
  const preset = likeExample<ConfigPreset>(withoutNulls(stored), PRESET)
  const template = getTemplateById(preset.selectedTemplateId || state.selectedTemplateId)
  const targetLanguage = normalizeTargetLanguage(preset.targetLanguage)
  const voice = {
    targetLanguage,
    ttsEngine: readStoredEngine(preset.ttsEngine, preset.voiceId),
    voiceId: preset.voiceId || template.defaultVoiceId,
    voiceSpeed: preset.voiceSpeed ?? template.defaultVoiceSpeed,
    customVoiceWavPath: preset.customVoiceWavPath || '',
  }
  const bgmId = preset.bgmId || template.defaultBgmId

  const voiced = soundsAlike(state, voice) ? state.scenes : dropVoicedAudio(state.scenes)
  const scenes =
    template.id === state.selectedTemplateId
      ? voiced
      : arrangeScenes(
          changeEach(voiced, (scene) => patched(scene, { motionStyle: motionForTemplate(scene, template) })),
          template.id,
        )

  const settings: Omit<ProjectSettings, 'enrichRelatedMedia' | 'videoNarrationMode'> = {
    activeConfigPresetId: preset.id ?? '',
    mode: preset.mode || template.mode,
    aspectRatio: normalizeVideoAspectRatio(preset.aspectRatio || state.aspectRatio),
    selectedTemplateId: template.id,
    brandKit: preset.brandKit ? copyBrandKitForProject(preset.brandKit) : state.brandKit,
    commentaryStyle: preset.commentaryStyle || 'news',
    ...voice,
    viralFormula: normalizeViralFormula(preset.viralFormula),
    targetDurationPreset: normalizeTargetDurationPreset(preset.targetDurationPreset),
    customDurationSec: normalizeCustomDurationSec(preset.customDurationSec),
    smartEditorialAuto: flagOr(preset.smartEditorialAuto, true),
    autoCtaEnding: Boolean(preset.autoCtaEnding),
    recreateVideoParams: Boolean(preset.recreateVideoParams),
    bgmId,
    bgmIds: normalizeBgmSelectionIds(preset.bgmIds, bgmId),
    bgmPlayMode: preset.bgmPlayMode === 'random' ? 'random' : 'sequential',
    customBgmPath: preset.customBgmPath || '',
    bgmVolumeDb: preset.bgmVolumeDb ?? template.bgmDuckDb,
    sfxEnabled: flagOr(preset.sfxEnabled, true),
    customOverlay: mergeCustomOverlayWithDefaults(preset.customOverlay),
    subtitleConfig: overDefaults(DEFAULT_SUBTITLE_CONFIG, preset.subtitleConfig),
    newsVisualConfig: overDefaults(
      { ...DEFAULT_NEWS_VISUAL_CONFIG, hookLayout: getDefaultHookLayoutForTemplate(template.id) },
      preset.newsVisualConfig,
    ),
    voiceCustomizedByUser: true,
    bgmCustomizedByUser: true,
  }
  // The script that is there keeps its language, and its source is named on.
  const language = 'targetLanguage' in state.studioChoices && languageOfSignature(state.lastAnalyzedSignature)
  const applied = { ...state, ...settings }
  const credit = showCredit(applied, creditOf(state))
  const spoken = { ...credit, ...(language && followScriptLanguage({ ...applied, ...credit }, language)) }
  return {
    ...settings,
    ...spoken,
    ...suggestCredit({ ...applied, ...spoken }),
    // An article has no sound of its own.
    ...(state.inputSourceMode === 'video' && {
      videoNarrationMode: normalizeVideoNarrationMode(preset.videoNarrationMode),
    }),
    exportQuality: normalizeVideoExportQuality(preset.exportQuality || state.exportQuality),
    geminiModel: normalizeGeminiModelChoice(preset.geminiModel),
    autoOcrOnHarvest: flagOr(preset.autoOcrOnHarvest, true),
    outputDir: preset.outputDir || state.outputDir,
    scenes,
  }
}

/** The back end keeps the output folder for the next start. */
export function rememberOutputDir(
  before: StudioState,
  after: StudioState,
  environment: StudioEnvironment,
): void {
  if (before.outputDir === after.outputDir) return
  environment
    .backEnd()
    ?.saveOutputDirPreference?.(after.outputDir)
    .catch((reason) => environment.logFailure('The output folder could not be remembered', reason))
}
