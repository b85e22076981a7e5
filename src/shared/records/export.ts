import type { BrandKit } from './catalog.ts'
import type {
  AspectRatioId,
  BgmPlayMode,
  ExportQuality,
  GeminiModelChoice,
  TemplateMode,
  TtsEngineId,
  ViralFormulaId,
} from './ids.ts'
import type { CustomOverlayConfig, NewsVisualConfig, PartialOverlayConfig, SubtitleConfig } from './look.ts'
import type { DelogoRect, MediaAsset, Scene } from './media.ts'
import type { QueueJob } from './workspace.ts'

/** One scene's overlay picture as the page draws it. */
export interface SceneOverlayPng {
  sceneId: string
  /** "data:image/png;base64," and unbroken Base64. */
  pngDataUrl: string
}

/** A whole project as the page hands it over for its MP4. Everything beyond the scenes may be missing. */
export interface StudioExportRequest {
  jobId?: string
  projectTitle?: string
  outputDir?: string
  templateId?: string
  mode?: TemplateMode
  sourceUrl?: string
  aspectRatio?: AspectRatioId | string
  exportQuality?: ExportQuality | string
  brandKit?: BrandKit
  scenes: Scene[]
  targetLanguage?: string
  ttsEngine?: string
  voiceId?: string
  voiceSpeed?: number
  customRefWavPath?: string
  bgmId?: string
  bgmIds?: string[]
  bgmPlayMode?: BgmPlayMode
  customBgmPath?: string
  bgmVolumeDb?: number
  sfxEnabled?: boolean
  projectDelogoRegions?: DelogoRect[]
  customOverlay?: PartialOverlayConfig
  subtitleConfig?: Partial<SubtitleConfig>
  newsVisualConfig?: Partial<NewsVisualConfig>
  overlayPngs?: SceneOverlayPng[]
  recreateVideoParams?: boolean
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

/** The studio's settings at the start of a batch run; they hold where an item says nothing. */
export interface BatchQueueDefaults {
  modelChoice: GeminiModelChoice
  brandKit: BrandKit
  voiceId: string
  ttsEngine: TtsEngineId
  targetLanguage: string
  viralFormula: ViralFormulaId
  voiceSpeed: number
  customRefWavPath?: string
  bgmId: string
  bgmIds: string[]
  bgmPlayMode: BgmPlayMode
  customBgmPath?: string
  bgmVolumeDb: number
  sfxEnabled: boolean
  outputDir: string
  /** The user's own pictures and clips, for items that have none. */
  fallbackAssets: MediaAsset[]
  customOverlay: CustomOverlayConfig
  subtitleConfig: SubtitleConfig
  newsVisualConfig: NewsVisualConfig
  smartEditorialAuto: boolean
  recreateVideoParams: boolean
  enrichRelatedMedia: boolean
  autoOcrOnHarvest: boolean
  /** Films rendered at once; 0 leaves the choice to the plan. */
  concurrencyOverride: number
  aspectRatio: AspectRatioId
  exportQuality: ExportQuality
}

export interface BatchRunRequest {
  jobs: QueueJob[]
  defaults: BatchQueueDefaults
}

export interface BatchRunResult {
  completedCount: number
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
}
