import { existsSync } from 'node:fs'
import {
  type BatchQueueDefaults,
  type ChosenSettings,
  holdsSettings,
  type MediaAsset,
  mergeAssets,
  type Project,
  type ProjectSettings,
  type QueueJob,
  resolveJobWorkspaceMode,
  type SourceBundle,
  settingsOfJob,
  splitAddressFromTopic,
} from '../../shared/index.ts'

/** A text of this length is an article, even when none of its photos is left. */
const ARTICLE_CHARACTERS = 80

const isThere = ({ path }: Pick<MediaAsset, 'path'>): boolean => Boolean(path) && existsSync(path)

/** The settings with which an item begins that has none of its own. */
function settingsOfRun(job: QueueJob, defaults: BatchQueueDefaults): ProjectSettings {
  return {
    mode: job.mode,
    selectedTemplateId: job.templateId,
    aspectRatio: defaults.aspectRatio,
    brandKit: defaults.brandKit,
    customOverlay: defaults.customOverlay,
    subtitleConfig: defaults.subtitleConfig,
    newsVisualConfig: defaults.newsVisualConfig,
    commentaryStyle: job.commentaryStyle,
    viralFormula: defaults.viralFormula,
    smartEditorialAuto: defaults.smartEditorialAuto,
    enrichRelatedMedia: defaults.enrichRelatedMedia,
    recreateVideoParams: defaults.recreateVideoParams,
    videoNarrationMode: job.videoNarrationMode,
    targetDurationPreset: job.targetDurationPreset,
    customDurationSec: job.customDurationSec,
    autoCtaEnding: job.autoCtaEnding,
    targetLanguage: defaults.targetLanguage,
    ttsEngine: defaults.ttsEngine,
    voiceId: defaults.voiceId,
    voiceSpeed: defaults.voiceSpeed,
    customVoiceWavPath: defaults.customRefWavPath ?? '',
    bgmId: defaults.bgmId,
    bgmIds: defaults.bgmIds,
    bgmPlayMode: defaults.bgmPlayMode,
    bgmVolumeDb: defaults.bgmVolumeDb,
    sfxEnabled: defaults.sfxEnabled,
    customBgmPath: defaults.customBgmPath ?? '',
    voiceCustomizedByUser: false,
    bgmCustomizedByUser: false,
    activeConfigPresetId: '',
  }
}

/** The harvest that an item holds, with the files that are still there; nothing when too little of it is left. */
function usableHarvest(bundle: SourceBundle | undefined): SourceBundle | undefined {
  if (!bundle?.ok) return undefined
  const assets = bundle.assets.filter(isThere)
  const isUsable = assets.length > 0 || bundle.cleanBodyText.trim().length > ARTICLE_CHARACTERS
  return isUsable ? { ...bundle, assets } : undefined
}

/**
 * What an item's script is written from besides files: its address, and the text that the user gave. Names of files
 * and items are no text.
 */
function sourceOf({ sourceType, sourceInput, topicOrOffer = '' }: QueueJob) {
  if (sourceType === 'url')
    return { sourceUrl: sourceInput, topicPrompt: topicOrOffer.replace(sourceInput, ' ').trim() }
  const found = splitAddressFromTopic(topicOrOffer)
  return { sourceUrl: found?.address ?? '', topicPrompt: found?.topic ?? topicOrOffer.trim() }
}

/** An item as a run works on it. */
export interface ItemProject {
  job: QueueJob
  project: Project
  /** With what it begins when it has no settings of its own. */
  settings?: ChosenSettings
}

/** The item's project as the studio would open it. Its media are those that its harvest brought. */
export function openItem(queued: QueueJob, defaults: BatchQueueDefaults): ItemProject {
  const harvest = usableHarvest(queued.harvestedBundle)
  const job = { ...queued, harvestedBundle: harvest }
  const begun = settingsOfRun(job, defaults)
  const settings = settingsOfJob({ article: begun, video: begun }, job)
  const { snapshot } = job
  const { sourceUrl, topicPrompt } = sourceOf(job)
  return {
    job,
    ...(!holdsSettings(snapshot) && { settings }),
    project: {
      ...settings,
      inputSourceMode: resolveJobWorkspaceMode(job),
      geminiModel: defaults.modelChoice,
      isDemoProject: false,
      projectTitle: snapshot?.projectTitle || (!job.isTitleTyped && harvest?.title) || job.title,
      isTitleTyped: job.isTitleTyped,
      isLanguageChosen: job.isLanguageChosen,
      sourceUrl,
      topicPrompt: topicPrompt || harvest?.cleanBodyText || '',
      // Its scenes were made from its own address.
      lastAnalyzedUrl: snapshot?.scenes.length ? sourceUrl.trim() : '',
      lastAnalyzedSignature: snapshot?.lastAnalyzedSignature ?? '',
      assets: mergeAssets(harvest?.assets ?? [], (job.addedAssets ?? []).filter(isThere)),
      scenes: snapshot?.scenes ?? [],
      isScriptEdited: snapshot?.isScriptEdited ?? false,
      scriptDraft: job.scriptDraft ?? '',
      projectDelogoRegions: snapshot?.projectDelogoRegions ?? [],
    },
  }
}
