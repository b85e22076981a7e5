import {
  type BrandKit,
  type BundledBgmTrack,
  DEFAULT_BRAND_KITS,
  DEFAULT_NEWS_VISUAL_CONFIG,
  DEFAULT_SUBTITLE_CONFIG,
  finiteOr,
  getDefaultHookLayoutForTemplate,
  getTemplateById,
  mergeCustomOverlayWithDefaults,
  normalizeBgmSelectionIds,
  normalizeCustomDurationSec,
  normalizeTargetDurationPreset,
  normalizeTargetLanguage,
  normalizeVideoAspectRatio,
  normalizeVideoNarrationMode,
  normalizeViralFormula,
  type ProjectSettings,
  readStoredEngine,
} from '../../../shared/index.ts'
import { defaultKitForMode } from '../scenes/demo-scenes.ts'
import { flagOr, listOf, overDefaults, recordOf, textOr } from '../stored-values.ts'
import { resolveValidBgmId, resolveValidBgmIds } from './music-choice.ts'

/** The settings of a project for which nobody chose anything but its template. */
export function defaultSettings(templateId: string): ProjectSettings {
  const template = getTemplateById(templateId)
  return {
    mode: template.mode,
    selectedTemplateId: template.id,
    aspectRatio: '9:16',
    brandKit: {
      ...defaultKitForMode(template.mode, DEFAULT_BRAND_KITS),
      primaryColorHex: template.primaryColorHex,
      highlightColorHex: template.highlightColorHex,
    },
    commentaryStyle: 'news',
    targetLanguage: 'vi-VN',
    ttsEngine: 'vieneu',
    viralFormula: normalizeViralFormula(undefined),
    videoNarrationMode: normalizeVideoNarrationMode(undefined),
    smartEditorialAuto: true,
    targetDurationPreset: normalizeTargetDurationPreset(undefined),
    customDurationSec: normalizeCustomDurationSec(undefined),
    autoCtaEnding: false,
    recreateVideoParams: false,
    enrichRelatedMedia: true,
    voiceId: template.defaultVoiceId,
    voiceSpeed: template.defaultVoiceSpeed,
    customVoiceWavPath: '',
    voiceCustomizedByUser: false,
    bgmId: template.defaultBgmId,
    bgmIds: [template.defaultBgmId],
    bgmPlayMode: 'sequential',
    customBgmPath: '',
    bgmVolumeDb: template.bgmDuckDb,
    bgmCustomizedByUser: false,
    sfxEnabled: true,
    customOverlay: mergeCustomOverlayWithDefaults({}),
    subtitleConfig: overDefaults(DEFAULT_SUBTITLE_CONFIG, {}),
    newsVisualConfig: {
      ...DEFAULT_NEWS_VISUAL_CONFIG,
      hookLayout: getDefaultHookLayoutForTemplate(template.id),
    },
    activeConfigPresetId: '',
  }
}

/** The kit that a project was saved with; one that it had no logo for stays without. */
export function readBrandKit(value: unknown, present: BrandKit): BrandKit {
  const { logoPath, stickerLeftPath, stickerRightPath, ...required } = present
  const pictures = { logoPath: '', stickerLeftPath: '', stickerRightPath: '' }
  return value ? overDefaults<BrandKit>(required, value, pictures) : present
}

/** A project's settings as a file or the page's storage holds them; the present ones where nothing usable is there. */
export function readProjectSettings(value: unknown, present: ProjectSettings): ProjectSettings {
  const stored: Partial<Record<keyof ProjectSettings, unknown>> = recordOf(value)
  const template = getTemplateById(textOr(stored.selectedTemplateId, present.selectedTemplateId))
  const targetLanguage = normalizeTargetLanguage(stored.targetLanguage ?? present.targetLanguage)
  const bgmId = textOr(stored.bgmId, present.bgmId)
  return {
    mode: stored.mode === 'news' || stored.mode === 'sales' ? stored.mode : template.mode,
    selectedTemplateId: template.id,
    aspectRatio: normalizeVideoAspectRatio(stored.aspectRatio ?? present.aspectRatio),
    brandKit: readBrandKit(stored.brandKit, present.brandKit),
    commentaryStyle: textOr(stored.commentaryStyle, present.commentaryStyle),
    targetLanguage,
    ttsEngine: readStoredEngine(stored.ttsEngine, stored.voiceId),
    viralFormula: normalizeViralFormula(stored.viralFormula),
    videoNarrationMode: normalizeVideoNarrationMode(stored.videoNarrationMode),
    smartEditorialAuto: flagOr(stored.smartEditorialAuto, present.smartEditorialAuto),
    targetDurationPreset: normalizeTargetDurationPreset(stored.targetDurationPreset),
    customDurationSec: normalizeCustomDurationSec(stored.customDurationSec),
    autoCtaEnding: Boolean(stored.autoCtaEnding),
    recreateVideoParams: Boolean(stored.recreateVideoParams),
    enrichRelatedMedia: flagOr(stored.enrichRelatedMedia, present.enrichRelatedMedia),
    voiceId: textOr(stored.voiceId, present.voiceId),
    voiceSpeed: finiteOr(stored.voiceSpeed, present.voiceSpeed),
    customVoiceWavPath: textOr(stored.customVoiceWavPath, ''),
    voiceCustomizedByUser: Boolean(stored.voiceCustomizedByUser),
    bgmId,
    bgmIds: normalizeBgmSelectionIds(listOf(stored.bgmIds), bgmId),
    bgmPlayMode: stored.bgmPlayMode === 'random' ? 'random' : 'sequential',
    customBgmPath: textOr(stored.customBgmPath, ''),
    bgmVolumeDb: finiteOr(stored.bgmVolumeDb, present.bgmVolumeDb),
    bgmCustomizedByUser: Boolean(stored.bgmCustomizedByUser),
    sfxEnabled: flagOr(stored.sfxEnabled, present.sfxEnabled),
    customOverlay: mergeCustomOverlayWithDefaults(recordOf(stored.customOverlay)),
    subtitleConfig: overDefaults(DEFAULT_SUBTITLE_CONFIG, stored.subtitleConfig),
    newsVisualConfig: overDefaults(
      { ...DEFAULT_NEWS_VISUAL_CONFIG, hookLayout: getDefaultHookLayoutForTemplate(template.id) },
      stored.newsVisualConfig,
    ),
    activeConfigPresetId: textOr(stored.activeConfigPresetId, ''),
  }
}

/** The settings with music that is there; former tracks are led to their successors. */
export function withListedMusic(
  settings: ProjectSettings,
  bgms: readonly BundledBgmTrack[],
): ProjectSettings {
  const templateTrack = getTemplateById(settings.selectedTemplateId).defaultBgmId
  const bgmId = resolveValidBgmId(settings.bgmId, bgms, templateTrack)
  return { ...settings, bgmId, bgmIds: resolveValidBgmIds(settings.bgmIds, bgms, bgmId, templateTrack) }
}
