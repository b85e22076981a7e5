import type {
  ExportQuality,
  FilmSettings,
  Project,
  SceneOverlayPng,
  StudioExportRequest,
} from '../records/index.ts'

type Voice = Pick<Project, 'voiceId' | 'ttsEngine' | 'targetLanguage' | 'voiceSpeed' | 'customVoiceWavPath'>

/** The voice as the back end is to use it; only the CPU engine imitates a recording. */
export function voiceRequest({ voiceId, ttsEngine, targetLanguage, voiceSpeed, customVoiceWavPath }: Voice) {
  return {
    voiceId,
    ttsEngine,
    targetLanguage,
    speed: voiceSpeed,
    ...(ttsEngine === 'vieneu' && customVoiceWavPath && { customRefWavPath: customVoiceWavPath }),
  }
}

/** What a film needs besides its project. */
export interface FilmWishes {
  jobId: string
  outputDir: string
  exportQuality: ExportQuality
  overlayPngs?: SceneOverlayPng[]
}

/** The whole project as its MP4 is made from it. */
export function buildExportRequest(
  project: Project,
  { jobId, outputDir, exportQuality, overlayPngs }: FilmWishes,
): StudioExportRequest {
  const { speed, ...voice } = voiceRequest(project)
  const settings: FilmSettings = {
    mode: project.mode,
    templateId: project.selectedTemplateId,
    aspectRatio: project.aspectRatio,
    brandKit: project.brandKit,
    ...voice,
    voiceSpeed: speed,
    bgmId: project.bgmId,
    bgmIds: project.bgmIds,
    bgmPlayMode: project.bgmPlayMode,
    ...(project.customBgmPath && { customBgmPath: project.customBgmPath }),
    bgmVolumeDb: project.bgmVolumeDb,
    sfxEnabled: project.sfxEnabled,
    customOverlay: project.customOverlay,
    subtitleConfig: project.subtitleConfig,
    newsVisualConfig: project.newsVisualConfig,
    recreateVideoParams: project.inputSourceMode === 'video' && project.recreateVideoParams,
  }
  return {
    jobId,
    outputDir,
    exportQuality,
    ...(overlayPngs && { overlayPngs }),
    projectTitle: project.projectTitle,
    ...(project.sourceUrl && { sourceUrl: project.sourceUrl }),
    scenes: project.scenes,
    projectDelogoRegions: project.projectDelogoRegions,
    ...settings,
  }
}
