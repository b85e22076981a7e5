import {
  copyBrandKitForProject,
  DEFAULT_BRAND_KITS,
  DEFAULT_NEWS_VISUAL_CONFIG,
  DEFAULT_SUBTITLE_CONFIG,
  finiteOr,
  getDefaultHookLayoutForTemplate,
  getTemplateById,
  mergeCustomOverlayWithDefaults,
  normalizeBgmSelectionIds,
  normalizeCustomDurationSec,
  normalizeGeminiModelChoice,
  normalizeTargetDurationPreset,
  normalizeTargetLanguage,
  normalizeThemeMode,
  normalizeVideoAspectRatio,
  normalizeVideoExportQuality,
  normalizeVideoNarrationMode,
  normalizeViralFormula,
} from '../../shared/index.ts'
import type { StudioEnvironment } from './environment.ts'
import { createFreshModeWorkspaceSlice } from './jobs/workspaces.ts'
import { hasAcceptedLegalTerms } from './legal-terms.ts'
import { defaultKitForMode, getDemoScenesForTemplate } from './scenes/demo-scenes.ts'
import { readBackdrops } from './session/stored-project.ts'
import type { StoredPreferences } from './settings/settings.ts'
import type { StudioState } from './state.ts'
import { readStoredEngine } from './stored-engine.ts'
import { flagOr, overDefaults, textOr } from './stored-values.ts'

/** The studio as it opens: the stored settings over a template's demo. */
export function createInitialState(stored: StoredPreferences, environment: StudioEnvironment): StudioState {
  const template = getTemplateById(textOr(stored.selectedTemplateId, 'news_60giay'))
  const aspectRatio = normalizeVideoAspectRatio(stored.aspectRatio)
  const targetLanguage = normalizeTargetLanguage(stored.targetLanguage)
  const scenes = getDemoScenesForTemplate(template.id)
  const bgmId = textOr(stored.bgmId, template.defaultBgmId)

  return {
    theme: normalizeThemeMode(stored.theme),
    language: stored.language === 'en' ? 'en' : 'vi',
    uiComplexityMode: 'pro',
    apiKeyBannerDismissed: false,
    isApiModalOpen: false,
    isScriptModalOpen: false,
    isStoreModalOpen: false,
    isGuideModalOpen: false,
    isLegalModalOpen: false,
    isPronunciationDictOpen: false,
    legalTermsAccepted: hasAcceptedLegalTerms(environment.storage),
    appVersion: '',
    isUpdateModalOpen: false,
    updateInfo: null,

    mode: template.mode,
    aspectRatio,
    exportQuality: normalizeVideoExportQuality(stored.exportQuality),
    selectedTemplateId: template.id,
    isDemoProject: true,
    projectTitle: 'Tin Nóng Thời Sự 24H',
    brandKit: {
      ...defaultKitForMode(template.mode, DEFAULT_BRAND_KITS),
      primaryColorHex: template.primaryColorHex,
      highlightColorHex: template.highlightColorHex,
    },
    brandKits: DEFAULT_BRAND_KITS.map((kit) => copyBrandKitForProject(kit)),
    sourceUrl: '',
    topicPrompt: '',
    inputSourceMode: 'article',
    enrichRelatedMedia: flagOr(stored.enrichRelatedMedia, true),
    commentaryStyle: textOr(stored.commentaryStyle, 'news'),
    targetLanguage,
    ttsEngine: readStoredEngine(stored.ttsEngine, stored.voiceId, targetLanguage),
    viralFormula: normalizeViralFormula(stored.viralFormula),
    videoNarrationMode: normalizeVideoNarrationMode(stored.videoNarrationMode),
    smartEditorialAuto: flagOr(stored.smartEditorialAuto, true),
    targetDurationPreset: normalizeTargetDurationPreset(stored.targetDurationPreset),
    customDurationSec: normalizeCustomDurationSec(stored.customDurationSec),
    autoCtaEnding: Boolean(stored.autoCtaEnding),
    autoOcrOnHarvest: flagOr(stored.autoOcrOnHarvest, true),
    recreateVideoParams: Boolean(stored.recreateVideoParams),
    configPresets: [],
    activeConfigPresetId: '',
    activeQueueJobId: null,
    customOverlay: mergeCustomOverlayWithDefaults({ background: stored.customBackground }),
    customBackgroundLibrary: readBackdrops(stored.customBackgroundLibrary, []),
    subtitleConfig: overDefaults(DEFAULT_SUBTITLE_CONFIG, stored.subtitleConfig),
    newsVisualConfig: overDefaults(
      { ...DEFAULT_NEWS_VISUAL_CONFIG, hookLayout: getDefaultHookLayoutForTemplate(template.id) },
      stored.newsVisualConfig,
    ),
    lastAnalyzedUrl: '',
    lastAnalyzedSignature: '',
    isScriptEdited: false,
    studioChoices: {},
    harvestedPreview: null,
    voiceCustomizedByUser: Boolean(stored.voiceCustomizedByUser),
    bgmCustomizedByUser: Boolean(stored.bgmCustomizedByUser),
    lastSrtPath: '',
    lastCoverPath: '',
    lastCaptionPath: '',
    assets: [],
    scenes,
    selectedSceneId: scenes[0]?.id ?? '',
    queue: [],
    modeWorkspaces: {
      article: createFreshModeWorkspaceSlice('article', template.id, aspectRatio),
      video: createFreshModeWorkspaceSlice('video', template.id, aspectRatio),
    },

    voiceId: textOr(stored.voiceId, template.defaultVoiceId),
    voiceSpeed: finiteOr(stored.voiceSpeed, template.defaultVoiceSpeed),
    customVoiceWavPath: '',
    geminiModel: normalizeGeminiModelChoice(stored.geminiModel),
    bgmId,
    bgmIds: normalizeBgmSelectionIds(stored.bgmIds as unknown[], bgmId),
    bgmPlayMode: stored.bgmPlayMode === 'random' ? 'random' : 'sequential',
    customBgmPath: textOr(stored.customBgmPath, ''),
    bgmVolumeDb: finiteOr(stored.bgmVolumeDb, template.bgmDuckDb),
    sfxEnabled: true,

    outputDir: '',
    batchConcurrency: 0,
    batchVoices: {},

    projectDelogoRegions: [],
    delogoScope: 'scene',
    stageToolMode: 'preview',
    demoVideoOpen: true,
    demoVideoPaths: { video: null, article: null, metadata: null },

    activeInspectorTab: 'audio',
    sourcePanelCollapsed: Boolean(stored.sourcePanelCollapsed),
    inspectorCollapsed: Boolean(stored.inspectorCollapsed),
    selectedStageTarget: null,
    stageSelectionTick: 0,
    isPlaying: false,
    playTimeSec: 0,
    stageZoomPercent: 100,
    timelineZoomPxPerSec: 28,

    hardware: null,
    resourceHealth: null,
    credentialStatus: { totalKeys: 0, hasActiveKey: false, maskedKeys: [] },
    voices: [],
    liveEdgeVoices: [],
    voiceCatalogBundle: null,
    bgms: [],

    ocrScanningAssetId: null,
    ocrProgressPct: 0,
    isAnalyzing: false,
    isSynthesizing: false,
    ttsProgress: null,
    isRendering: false,
    isBatchRunning: false,
    renderProgress: null,
    lastExportPath: '',
    statusToast: null,
    imageDataUrlCache: {},

    rememberWorkspace: true,
    workspaceHydrated: false,
    lastWorkspaceSavedAt: '',

    canUndo: false,
    canRedo: false,
    undoCount: 0,
    redoCount: 0,
  }
}
