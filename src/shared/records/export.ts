import type { BrandKit } from './catalog.ts'
import type { AspectRatioId, ExportQuality, GeminiModelChoice } from './ids.ts'
import type { CustomOverlayConfig, NewsVisualConfig, PartialOverlayConfig, SubtitleConfig } from './look.ts'
import type { DelogoRect, MediaAsset, Scene } from './media.ts'
import type { FileSettings, ProjectSettings } from './project.ts'
import type { QueueJob } from './workspace.ts'

/** One scene's overlay picture as the page draws it. */
export interface SceneOverlayPng {
  sceneId: string
  /** "data:image/png;base64," and unbroken Base64. */
  pngDataUrl: string
  /** How far down its headline reaches, as a share of the stage's height; 0 without one. */
  headlineEnd?: number
}

/** The settings that have done their work when a film is made. */
type ScriptSettings =
  | 'selectedTemplateId'
  | 'commentaryStyle'
  | 'viralFormula'
  | 'videoNarrationMode'
  | 'smartEditorialAuto'
  | 'targetDurationPreset'
  | 'customDurationSec'
  | 'autoCtaEnding'
  | 'enrichRelatedMedia'
  | 'voiceCustomizedByUser'
  | 'bgmCustomizedByUser'
  | 'activeConfigPresetId'

/** The settings from which a film is made. Whoever asks for one has to name them all. */
export interface FilmSettings extends Omit<ProjectSettings, ScriptSettings | FileSettings> {
  templateId: string
  customRefWavPath?: string
  customBgmPath?: string
}

/** A whole project as the page hands it over for its MP4. Everything beyond the scenes may be missing. */
export interface StudioExportRequest
  extends Partial<
    Omit<FilmSettings, 'aspectRatio' | 'ttsEngine' | 'customOverlay' | 'subtitleConfig' | 'newsVisualConfig'>
  > {
  jobId?: string
  projectTitle?: string
  outputDir?: string
  sourceUrl?: string
  aspectRatio?: AspectRatioId | string
  exportQuality?: ExportQuality | string
  scenes: Scene[]
  ttsEngine?: string
  projectDelogoRegions?: DelogoRect[]
  customOverlay?: PartialOverlayConfig
  subtitleConfig?: Partial<SubtitleConfig>
  newsVisualConfig?: Partial<NewsVisualConfig>
  overlayPngs?: SceneOverlayPng[]
}

export interface StudioExportResult {
  ok: boolean
  outputPath?: string
  srtOutputPath?: string
  durationSec?: number
  encoderUsed?: string
  errorMessage?: string
  /** What the finished video lacks. */
  warningMessage?: string
}

export interface RenderProgressEvent {
  itemId: string
  status: 'processing' | 'done' | 'error' | 'cancelled'
  progress: number
  etaSeconds?: number
  activeEncoder?: string
  outputPath?: string
  errorMessage?: string
}

/** The sizes of a batch run's stages. */
export interface BatchExecutionPlan {
  encoder: string
  gpuAccelerated: boolean
  renderConcurrency: number
  aiScriptConcurrency: number
  ttsConcurrency: number
  ffmpegThreadsPerJob: number
  performanceTier: string
  summaryLabel: string
}

/** The settings that every item carries itself, and those that no run needs. */
type UnsharedSettings =
  | 'mode'
  | 'selectedTemplateId'
  | 'commentaryStyle'
  | 'videoNarrationMode'
  | 'targetDurationPreset'
  | 'customDurationSec'
  | 'autoCtaEnding'
  | 'voiceCustomizedByUser'
  | 'bgmCustomizedByUser'
  | 'activeConfigPresetId'

/** The studio's settings at the start of a batch run; they hold where an item says nothing. */
export interface BatchQueueDefaults extends Omit<ProjectSettings, UnsharedSettings | FileSettings> {
  modelChoice: GeminiModelChoice
  customRefWavPath?: string
  customBgmPath?: string
  outputDir: string
  /** The user's own pictures and clips, for items that have none. */
  fallbackAssets: MediaAsset[]
  autoOcrOnHarvest: boolean
  /** The language of typed texts that are too short to tell theirs. */
  likelyLanguage: string
  /** Films rendered at once; 0 leaves the choice to the plan. */
  concurrencyOverride: number
  exportQuality: ExportQuality
}

export interface BatchRunRequest {
  jobs: QueueJob[]
  defaults: BatchQueueDefaults
}

export interface BatchRunResult {
  completedCount: number
  /** How many of these got their script in this run, but not from the model that was asked for it. */
  withoutModelCount: number
  totalCount: number
  plan: BatchExecutionPlan
}

/** Asks the page for the overlay pictures of a film that is made in the background. */
export interface OverlayPngRequest {
  requestId: string
  templateId: string
  aspectRatio: AspectRatioId
  scenes: Scene[]
  brandKit: BrandKit
  customOverlay: CustomOverlayConfig
  newsVisualConfig: NewsVisualConfig
  targetLanguage: string
}
