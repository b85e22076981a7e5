import {
  DEFAULT_NEWS_VISUAL_CONFIG,
  DEFAULT_SUBTITLE_CONFIG,
  getDefaultHookLayoutForTemplate,
  getTemplateById,
  isEdgeVoiceId,
  mergeCustomOverlayWithDefaults,
  normalizeBgmSelectionIds,
  normalizeCustomDurationSec,
  normalizeTargetDurationPreset,
  normalizeTargetLanguage,
  normalizeVideoAspectRatio,
  normalizeVideoExportQuality,
  normalizeVideoNarrationMode,
  normalizeViralFormula,
  type QueueJob,
  type QueueJobSnapshot,
  resolveJobWorkspaceMode,
  type SourceBundle,
} from '../../../shared/index.ts'
import { patched } from '../records.ts'
import type { StudioState } from '../state.ts'
import { readStoredEngine } from '../stored-engine.ts'
import { overDefaults } from '../stored-values.ts'

function restoreBrandKit(
  state: StudioState,
  kit: QueueJobSnapshot['brandKit'],
  bundle: SourceBundle | undefined,
): StudioState['brandKit'] {
  const restored = patched(state.brandKit, kit ?? {})
  if (!bundle) return restored
  return patched(restored, {
    sourceLabel: kit?.sourceLabel || bundle.siteName || state.brandKit.sourceLabel,
    dateBadgeText: kit?.dateBadgeText || bundle.publishedDateText || state.brandKit.dateBadgeText,
  })
}

function restorePlaylist(state: StudioState, snapshot: QueueJobSnapshot): string[] {
  if (snapshot.bgmIds?.length) return normalizeBgmSelectionIds(snapshot.bgmIds)
  return snapshot.bgmId ? normalizeBgmSelectionIds([snapshot.bgmId]) : state.bgmIds
}

/** The settings under which a job was last worked on; what it does not hold stays as it is in the studio. */
export function restoreJobSettings(
  state: StudioState,
  job: QueueJob,
  snapshot: QueueJobSnapshot,
  bundle: SourceBundle | undefined,
): Partial<StudioState> {
  const isVideo = resolveJobWorkspaceMode(job) === 'video'
  const template = getTemplateById(job.templateId || state.selectedTemplateId)
  const targetLanguage = normalizeTargetLanguage(
    snapshot.targetLanguage || job.targetLanguage || state.targetLanguage,
  )
  const engine = snapshot.ttsEngine || (isEdgeVoiceId(snapshot.voiceId) ? 'edge' : state.ttsEngine)
  const recreate = snapshot.recreateVideoParams ?? job.recreateVideoParams

  return {
    mode: job.mode || template.mode,
    selectedTemplateId: template.id,
    aspectRatio: normalizeVideoAspectRatio(snapshot.aspectRatio || job.aspectRatio || state.aspectRatio),
    exportQuality: normalizeVideoExportQuality(snapshot.exportQuality || state.exportQuality),
    brandKit: restoreBrandKit(state, snapshot.brandKit, bundle),
    targetLanguage,
    ttsEngine: readStoredEngine(engine, '', targetLanguage),
    voiceId: snapshot.voiceId || state.voiceId,
    voiceSpeed: snapshot.voiceSpeed ?? state.voiceSpeed,
    customVoiceWavPath: snapshot.customRefWavPath || '',
    viralFormula: normalizeViralFormula(snapshot.viralFormula || job.viralFormula || state.viralFormula),
    commentaryStyle: job.commentaryStyle || state.commentaryStyle,
    targetDurationPreset: normalizeTargetDurationPreset(
      snapshot.targetDurationPreset || job.targetDurationPreset || state.targetDurationPreset,
    ),
    customDurationSec: normalizeCustomDurationSec(
      snapshot.customDurationSec ?? job.customDurationSec ?? state.customDurationSec,
    ),
    autoCtaEnding: Boolean(job.autoCtaEnding ?? state.autoCtaEnding),
    ...(isVideo
      ? {
          videoNarrationMode: normalizeVideoNarrationMode(
            snapshot.videoNarrationMode || job.videoNarrationMode || state.videoNarrationMode,
          ),
          recreateVideoParams: Boolean(recreate ?? state.recreateVideoParams),
        }
      : { enrichRelatedMedia: Boolean(job.enrichRelatedMedia ?? state.enrichRelatedMedia) }),
    bgmId: snapshot.bgmId || state.bgmId,
    bgmIds: restorePlaylist(state, snapshot),
    bgmPlayMode: snapshot.bgmPlayMode === 'random' ? 'random' : state.bgmPlayMode,
    customBgmPath: snapshot.customBgmPath || '',
    bgmVolumeDb: snapshot.bgmVolumeDb ?? state.bgmVolumeDb,
    sfxEnabled: snapshot.sfxEnabled ?? state.sfxEnabled,
    ...(snapshot.customOverlay && { customOverlay: mergeCustomOverlayWithDefaults(snapshot.customOverlay) }),
    ...(snapshot.subtitleConfig && {
      subtitleConfig: overDefaults(DEFAULT_SUBTITLE_CONFIG, snapshot.subtitleConfig),
    }),
    ...(snapshot.newsVisualConfig && {
      newsVisualConfig: overDefaults(
        { ...DEFAULT_NEWS_VISUAL_CONFIG, hookLayout: getDefaultHookLayoutForTemplate(template.id) },
        snapshot.newsVisualConfig,
      ),
    }),
  }
}
