import {
  type ChosenSettings,
  type FrozenSettings,
  holdsScript,
  type InputSourceMode,
  type ProjectContents,
  type ProjectSettings,
  patched,
  pick,
  type QueueJob,
  type QueueJobSnapshot,
  type Scene,
} from '../../../shared/index.ts'
import { type FilmFields, ITEM_MARKS, UNTOUCHED } from '../contents-table.ts'
import type { StudioState } from '../state.ts'
import { articleScenes, liveWorkspaceMode } from './workspaces.ts'

type JobSettings = Pick<
  QueueJob,
  | 'mode'
  | 'aspectRatio'
  | 'inputSourceMode'
  | 'enrichRelatedMedia'
  | 'commentaryStyle'
  | 'targetLanguage'
  | 'viralFormula'
  | 'videoNarrationMode'
  | 'targetDurationPreset'
  | 'customDurationSec'
  | 'autoCtaEnding'
  | 'recreateVideoParams'
  | 'templateId'
>

/** A project's settings as a job of one workspace carries them. */
export function jobSettings(state: ProjectSettings, inputSourceMode: InputSourceMode): JobSettings {
  const isVideo = inputSourceMode === 'video'
  return {
    mode: state.mode,
    aspectRatio: state.aspectRatio,
    inputSourceMode,
    enrichRelatedMedia: !isVideo && state.enrichRelatedMedia,
    commentaryStyle: state.commentaryStyle,
    targetLanguage: state.targetLanguage,
    viralFormula: state.viralFormula,
    videoNarrationMode: isVideo ? state.videoNarrationMode : 'full_commentary',
    targetDurationPreset: state.targetDurationPreset,
    customDurationSec: state.customDurationSec,
    autoCtaEnding: state.autoCtaEnding,
    recreateVideoParams: isVideo && state.recreateVideoParams,
    templateId: state.selectedTemplateId,
  }
}

type Marks = Pick<QueueJob & ProjectContents, (typeof ITEM_MARKS)[number]>

/** What a job keeps of its project under the same name; what isn't set is missing. */
export const jobMarks = (project: Marks): Partial<Marks> =>
  Object.fromEntries(ITEM_MARKS.map((name) => [name, project[name] || undefined]))

/** The same as its project has it. */
export const marksOfJob = (job: Partial<Marks>): Marks => ({
  ...pick(UNTOUCHED, ITEM_MARKS),
  ...patched({}, pick(job, ITEM_MARKS)),
})

/** Which film a job has; where it has none, the fallback's. */
export const filmOfJob = (job: QueueJob | undefined, fallback: FilmFields = UNTOUCHED): FilmFields => ({
  lastExportPath: job?.outputPath ?? fallback.lastExportPath,
  lastSrtPath: job?.srtOutputPath ?? fallback.lastSrtPath,
  lastCoverPath: job?.coverOutputPath ?? fallback.lastCoverPath,
  lastCaptionPath: job?.captionOutputPath ?? fallback.lastCaptionPath,
  filmContents: job?.filmContents ?? fallback.filmContents,
  filmQuality: job?.filmQuality ?? fallback.filmQuality,
})

/** The scenes on screen as their job keeps them. */
export function liveJobScenes(state: StudioState): Scene[] {
  return liveWorkspaceMode(state) === 'article' ? articleScenes(state.scenes, state.assets) : state.scenes
}

/** Whether the project on screen has a script. */
export const studioHoldsScript = (state: StudioState): boolean => holdsScript(liveJobScenes(state))

/** A project's settings by the names of a job's snapshot. */
export function freezeSettings(project: ChosenSettings, mode: InputSourceMode): FrozenSettings {
  const { videoNarrationMode, recreateVideoParams } = jobSettings(project, mode)
  return {
    brandKit: project.brandKit,
    aspectRatio: project.aspectRatio,
    targetLanguage: project.targetLanguage,
    viralFormula: project.viralFormula,
    videoNarrationMode,
    smartEditorialAuto: project.smartEditorialAuto,
    targetDurationPreset: project.targetDurationPreset,
    customDurationSec: project.customDurationSec,
    voiceId: project.voiceId,
    ttsEngine: project.ttsEngine,
    voiceSpeed: project.voiceSpeed,
    ...(project.customVoiceWavPath && { customRefWavPath: project.customVoiceWavPath }),
    voiceCustomizedByUser: project.voiceCustomizedByUser,
    bgmId: project.bgmId,
    bgmIds: project.bgmIds,
    bgmPlayMode: project.bgmPlayMode,
    ...(project.customBgmPath && { customBgmPath: project.customBgmPath }),
    bgmVolumeDb: project.bgmVolumeDb,
    bgmCustomizedByUser: project.bgmCustomizedByUser,
    sfxEnabled: project.sfxEnabled,
    recreateVideoParams,
    customOverlay: project.customOverlay,
    subtitleConfig: project.subtitleConfig,
    newsVisualConfig: project.newsVisualConfig,
    activeConfigPresetId: project.activeConfigPresetId,
    studioChoices: project.studioChoices,
  }
}

/** The studio frozen into the job that is open in it. */
export function freezeStudio(state: StudioState): QueueJobSnapshot {
  const mode = liveWorkspaceMode(state)
  return {
    projectTitle: state.projectTitle,
    ...freezeSettings(state, mode),
    scenes: liveJobScenes(state),
    projectDelogoRegions: mode === 'video' ? state.projectDelogoRegions : [],
    isScriptEdited: state.isScriptEdited,
    lastAnalyzedSignature: state.lastAnalyzedSignature,
  }
}
