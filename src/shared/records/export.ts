import type { BrandKit } from './catalog.ts'
import type { AspectRatioId, BgmPlayMode, ExportQuality, TemplateMode } from './ids.ts'
import type { NewsVisualConfig, PartialOverlayConfig, SubtitleConfig } from './look.ts'
import type { DelogoRect, Scene } from './media.ts'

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
