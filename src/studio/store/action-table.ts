import { normalizeThemeMode } from '../../shared/index.ts'
import type { ActionTable } from './action-row.ts'
import {
  addProjectDelogoRegion,
  addSceneStageDelogoRegion,
  clearSceneStageDelogoRegions,
  updateAssetDelogo,
} from './blur-boxes.ts'
import { resetSceneTrim, splitScene, trimSceneClip } from './scene-cuts.ts'
import {
  addScene,
  duplicateScene,
  moveScene,
  removeScene,
  reorderScene,
  setScenes,
  updateScene,
  updateScenes,
} from './scene-edits.ts'
import { markScenesAudioStaleByMatcher } from './stale-audio.ts'
import { into, selectStageTarget, turnOver, zoomWithin } from './view-actions.ts'

/** Every action with its writer and whether it saves the working settings, in the order of the catalogue. */
export const ACTION_TABLE: Partial<ActionTable> = {
  undo: { writer: 'history', savesSettings: true },
  redo: { writer: 'history', savesSettings: true },
  clearHistory: { writer: 'history' },
  setTheme: {
    writer: 'plain',
    savesSettings: true,
    decide: (_state, theme) => ({ theme: normalizeThemeMode(theme) }),
  },
  setLanguage: {
    writer: 'plain',
    savesSettings: true,
    decide: (_state, language) => ({ language: language === 'en' ? 'en' : 'vi' }),
  },
  setUiComplexityMode: {
    writer: 'plain',
    savesSettings: true,
    decide: (_state, mode) => ({ uiComplexityMode: mode === 'pro' ? 'pro' : 'simple' }),
  },
  setApiKeyBannerDismissed: { writer: 'plain', decide: into('apiKeyBannerDismissed') },
  setApiModalOpen: { writer: 'recorded', decide: into('isApiModalOpen') },
  setScriptModalOpen: { writer: 'recorded', decide: into('isScriptModalOpen') },
  setStoreModalOpen: { writer: 'recorded', decide: into('isStoreModalOpen') },
  setGuideModalOpen: { writer: 'recorded', decide: into('isGuideModalOpen') },
  setLegalModalOpen: { writer: 'recorded', decide: into('isLegalModalOpen') },
  setPronunciationDictOpen: { writer: 'recorded', decide: into('isPronunciationDictOpen') },
  setLegalTermsAccepted: { writer: 'recorded', decide: into('legalTermsAccepted') },
  setAppVersion: { writer: 'recorded', decide: into('appVersion') },
  setUpdateModalOpen: { writer: 'recorded', decide: into('isUpdateModalOpen') },
  setUpdateInfo: { writer: 'recorded', decide: into('updateInfo') },
  markScenesAudioStaleByMatcher: {
    writer: 'plain',
    reachesSteps: 'of every mode',
    decide: markScenesAudioStaleByMatcher,
  },
  setActiveInspectorTab: { writer: 'plain', decide: into('activeInspectorTab') },
  setSourcePanelCollapsed: { writer: 'plain', savesSettings: true, decide: into('sourcePanelCollapsed') },
  toggleSourcePanelCollapsed: {
    writer: 'plain',
    savesSettings: true,
    decide: turnOver('sourcePanelCollapsed'),
  },
  setInspectorCollapsed: { writer: 'plain', savesSettings: true, decide: into('inspectorCollapsed') },
  toggleInspectorCollapsed: { writer: 'plain', savesSettings: true, decide: turnOver('inspectorCollapsed') },
  selectStageTarget: { writer: 'plain', savesSettings: 'inspectorCollapsed', decide: selectStageTarget },

  setProjectTitle: { writer: 'recorded', decide: into('projectTitle') },
  setSourceUrl: { writer: 'recorded', decide: into('sourceUrl') },
  setTopicPrompt: { writer: 'recorded', decide: into('topicPrompt') },
  updateAssetDelogo: { writer: 'recorded', decide: updateAssetDelogo },

  setScenes: { writer: 'recorded', decide: setScenes },
  selectScene: { writer: 'plain', decide: into('selectedSceneId') },
  updateScene: { writer: 'recorded', decide: updateScene },
  updateScenes: { writer: 'recorded', decide: updateScenes },
  addScene: { writer: 'recorded', decideAt: addScene },
  duplicateScene: { writer: 'recorded', decideAt: duplicateScene },
  splitScene: { writer: 'recorded', decideAt: splitScene },
  trimSceneClip: { writer: 'recorded', decide: trimSceneClip },
  resetSceneTrim: { writer: 'recorded', decide: resetSceneTrim },
  moveScene: { writer: 'recorded', decide: moveScene },
  reorderScene: { writer: 'recorded', decide: reorderScene },
  removeScene: { writer: 'recorded', decide: removeScene },

  setSfxEnabled: { writer: 'recorded', decide: into('sfxEnabled') },
  setOutputDir: { writer: 'recorded', decide: into('outputDir') },
  setBatchConcurrency: { writer: 'recorded', decide: into('batchConcurrency') },
  setProjectDelogoRegions: { writer: 'recorded', decide: into('projectDelogoRegions') },
  addProjectDelogoRegion: { writer: 'recorded', decide: addProjectDelogoRegion },
  clearProjectDelogoRegions: { writer: 'recorded', decide: () => ({ projectDelogoRegions: [] }) },
  setDelogoScope: { writer: 'recorded', decide: into('delogoScope') },
  addSceneStageDelogoRegion: { writer: 'recorded', decide: addSceneStageDelogoRegion },
  clearSceneStageDelogoRegions: { writer: 'recorded', decide: clearSceneStageDelogoRegions },
  setStageToolMode: { writer: 'recorded', decide: into('stageToolMode') },
  setDemoVideoPaths: { writer: 'recorded', decide: into('demoVideoPaths') },
  setLastSrtPath: { writer: 'recorded', decide: into('lastSrtPath') },
  setLastCoverPath: { writer: 'recorded', decide: into('lastCoverPath') },
  setLastCaptionPath: { writer: 'recorded', decide: into('lastCaptionPath') },

  setRememberWorkspace: { writer: 'plain', decide: into('rememberWorkspace') },
  setWorkspaceHydrated: { writer: 'plain', decide: into('workspaceHydrated') },
  setLastWorkspaceSavedAt: { writer: 'plain', decide: into('lastWorkspaceSavedAt') },

  setHardware: { writer: 'recorded', decide: into('hardware') },
  setResourceHealth: { writer: 'recorded', decide: into('resourceHealth') },
  setCredentialStatus: { writer: 'recorded', decide: into('credentialStatus') },
  setVoices: { writer: 'plain', decide: into('voices') },
  setLiveEdgeVoices: { writer: 'plain', decide: into('liveEdgeVoices') },
  setVoiceCatalogBundle: { writer: 'plain', decide: into('voiceCatalogBundle') },
  setOcrProgress: {
    writer: 'recorded',
    decide: (_state, ocrScanningAssetId, ocrProgressPct) => ({ ocrScanningAssetId, ocrProgressPct }),
  },
  setAnalyzing: { writer: 'recorded', decide: into('isAnalyzing') },
  setSynthesizing: { writer: 'recorded', decide: into('isSynthesizing') },
  setTtsProgress: { writer: 'recorded', decide: into('ttsProgress') },
  setRendering: { writer: 'recorded', decide: into('isRendering') },
  setBatchRunning: { writer: 'recorded', decide: into('isBatchRunning') },
  setRenderProgress: { writer: 'recorded', decide: into('renderProgress') },
  setLastExportPath: { writer: 'recorded', decide: into('lastExportPath') },
  setStatusToast: { writer: 'recorded', decide: into('statusToast') },
  setImageDataUrl: {
    writer: 'recorded',
    decide: (state, filePath, dataUrl) => ({
      imageDataUrlCache: { ...state.imageDataUrlCache, [filePath]: dataUrl },
    }),
  },

  setConfigPresets: { writer: 'recorded', decide: into('configPresets') },
  setLastAnalyzedMeta: {
    writer: 'recorded',
    decide: (_state, lastAnalyzedUrl, lastAnalyzedSignature) => ({ lastAnalyzedUrl, lastAnalyzedSignature }),
  },
  setHarvestedPreview: { writer: 'recorded', decide: into('harvestedPreview') },

  setIsPlaying: { writer: 'recorded', decide: into('isPlaying') },
  togglePlayback: { writer: 'recorded', decide: turnOver('isPlaying') },
  setPlayTimeSec: {
    writer: 'recorded',
    decide: (_state, seconds) => ({ playTimeSec: Math.max(0, Number(seconds) || 0) }),
  },
  setStageZoomPercent: {
    writer: 'recorded',
    decide: (_state, percent) => ({ stageZoomPercent: zoomWithin(percent, 35, 300) }),
  },
  stepStageZoom: {
    writer: 'recorded',
    decide: (state, delta) => ({ stageZoomPercent: zoomWithin(state.stageZoomPercent + delta, 35, 300) }),
  },
  resetStageZoom: { writer: 'recorded', decide: () => ({ stageZoomPercent: 100 }) },
  setTimelineZoomPxPerSec: {
    writer: 'plain',
    decide: (_state, pixels) => ({ timelineZoomPxPerSec: zoomWithin(pixels, 10, 120) }),
  },
}
