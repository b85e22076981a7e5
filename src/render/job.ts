import type {
  AspectRatioId,
  BgmPlayMode,
  CustomOverlayConfig,
  DelogoRect,
  ExportQuality,
  HdrLight,
  MediaKind,
  MediaStretch,
  NewsVisualConfig,
  Scene,
} from '../shared/index.ts'

/** One scene of a render job: the scene itself and what was measured of its files. */
export interface SceneRenderInput {
  scene: Scene
  /** The transparent picture with headline, badges and logos; always an existing file. */
  overlayPngPath: string
  /** The facts of `scene.mediaPath`; missing when there is no such file. */
  primaryKind?: MediaKind
  primaryCodec?: string
  primaryHasAudio?: boolean
  /** Of its sound. */
  primaryChannels?: number
  primaryWidth?: number
  primaryHeight?: number
  primaryHdr?: HdrLight
  /** A picture that lets its ground through. */
  primaryIsTransparent?: boolean
  /** Until when its picture is there; seconds, as all that follow. */
  primaryDuration?: number
  /** From when, unless that is the beginning. */
  primarySeenFrom?: number
  /** When its sound is there; missing for the whole of the picture. */
  primaryHeard?: MediaStretch
  /** A long time can pass between two frames. */
  primaryHasUnevenFrames?: boolean
  secondaryKind?: MediaKind
  secondaryIsTransparent?: boolean
  secondaryDuration?: number
  secondaryHeight?: number
  secondaryHdr?: HdrLight
  /** The stretch of a clip that several scenes share; set by the compiler alone. */
  sliceInSec?: number
  sliceOutSec?: number
  /** What she left of the clip around it. */
  left?: MediaStretch | undefined
}

/** Everything that the timeline compiler needs for one MP4. Paths are checked and media are probed. */
export interface TimelineRenderJob {
  jobId: string
  /** The id of a catalogue row, already resolved. */
  templateId: string
  aspectRatio: AspectRatioId
  exportQuality?: ExportQuality | string
  /** In playing order; at least one. */
  scenes: SceneRenderInput[]
  outputPath: string
  /** ffmpeg's name of the encoder; any unknown one counts as "libx264". */
  encoder: string
  /** "none" for no music; empty for the template's own. */
  bgmId?: string
  bgmIds?: string[]
  bgmPlayMode?: BgmPlayMode
  customBgmPath?: string
  customBgmChannels?: number
  bgmVolumeDb?: number
  sfxEnabled?: boolean
  projectDelogoRegions?: DelogoRect[]
  /** Merged with its defaults; missing when the project has none. */
  customOverlay?: CustomOverlayConfig
  /** Probed facts of the backdrop file; missing when the probe failed. */
  customBgKind?: 'image' | 'video'
  customBgDuration?: number
  customBgHeight?: number
  customBgHdr?: HdrLight
  newsVisualConfig?: NewsVisualConfig
  assSubtitlePath?: string
  assFontsDir?: string
  tickerResolvedText?: string
  recreateVideoParams?: boolean
  /** Threads of the encoder; without it the encoder decides. */
  ffmpegThreads?: number
  hwDecodeCuda?: boolean
  /** This ffmpeg paints texts by the older rule for colours. */
  drawsTextsByOldRule?: boolean
  /** The option by which ffmpeg reads its filters from a file; without it that of older versions. */
  filterScriptOption?: string
  /**
   * The export's own folder. ffmpeg must then run in it: files inside go by their bare names, media get short
   * links there, and backdrop rasters stay in it for the next attempt. Without it all paths are absolute.
   */
  workDir?: string
}

/** One ffmpeg run that makes the whole MP4. */
export interface CompiledFfmpegJob {
  /** Without the program's name. */
  args: string[]
  filterScriptPath: string
  /** The length of the timeline in seconds. */
  expectedDurationSec: number
  /** To be deleted after the run. What stays in `workDir` for another attempt is not in this list. */
  tempFilesToCleanup: string[]
}
