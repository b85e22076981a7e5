import {
  holdsScript,
  type InputSourceMode,
  type QueueJob,
  type QueueJobSnapshot,
  type Scene,
} from '../../../shared/index.ts'
import { patched } from '../records.ts'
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

/** The studio's settings as a job of one workspace carries them. */
export function jobSettings(state: StudioState, inputSourceMode: InputSourceMode): JobSettings {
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

/** The scenes on screen as their job keeps them. */
function liveJobScenes(state: StudioState): Scene[] {
  return liveWorkspaceMode(state) === 'article' ? articleScenes(state.scenes, state.assets) : state.scenes
}

/** Whether the project on screen has a script. */
export const studioHoldsScript = (state: StudioState): boolean => holdsScript(liveJobScenes(state))

/** The voice and the music of the studio, by the names of a job's snapshot. */
export function snapshotSound(
  state: StudioState,
): Pick<
  QueueJobSnapshot,
  | 'voiceId'
  | 'ttsEngine'
  | 'voiceSpeed'
  | 'bgmId'
  | 'bgmIds'
  | 'bgmPlayMode'
  | 'customBgmPath'
  | 'bgmVolumeDb'
  | 'sfxEnabled'
  | 'customRefWavPath'
> {
  return {
    voiceId: state.voiceId,
    ttsEngine: state.ttsEngine,
    voiceSpeed: state.voiceSpeed,
    ...(state.customVoiceWavPath && { customRefWavPath: state.customVoiceWavPath }),
    bgmId: state.bgmId,
    bgmIds: state.bgmIds,
    bgmPlayMode: state.bgmPlayMode,
    ...(state.customBgmPath && { customBgmPath: state.customBgmPath }),
    bgmVolumeDb: state.bgmVolumeDb,
    sfxEnabled: state.sfxEnabled,
  }
}

/** The studio frozen into the job that is open in it. */
export function freezeStudio(state: StudioState): QueueJobSnapshot {
  const mode = liveWorkspaceMode(state)
  const settings = jobSettings(state, mode)
  return {
    projectTitle: state.projectTitle,
    brandKit: state.brandKit,
    aspectRatio: state.aspectRatio,
    targetLanguage: state.targetLanguage,
    viralFormula: state.viralFormula,
    videoNarrationMode: settings.videoNarrationMode,
    targetDurationPreset: state.targetDurationPreset,
    customDurationSec: state.customDurationSec,
    scenes: liveJobScenes(state),
    ...snapshotSound(state),
    recreateVideoParams: settings.recreateVideoParams,
    projectDelogoRegions: mode === 'video' ? state.projectDelogoRegions : [],
    customOverlay: state.customOverlay,
    subtitleConfig: state.subtitleConfig,
    newsVisualConfig: state.newsVisualConfig,
  }
}

/** The scenes on screen for a job without a script, beside the settings that it may have already. */
export function freezeScenes(state: StudioState, snapshot: QueueJobSnapshot | undefined): QueueJobSnapshot {
  const { projectTitle, projectDelogoRegions } = state
  const scenes = liveJobScenes(state)
  return patched({ ...snapshot, scenes }, { projectTitle, projectDelogoRegions, overlayPngs: undefined })
}
