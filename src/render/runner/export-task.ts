import type {
  HardwareInfo,
  Scene,
  StudioExportRequest,
  TtsBatchOptions,
  TtsBatchResult,
} from '../../shared/index.ts'
import type { FfmpegRunner, ProgressListener } from './ffmpeg-run.ts'
import type { PreparedRequest } from './prepare-request.ts'
import type { RenderPlaces } from './render-places.ts'

/** What an export takes from the rest of the program. */
export interface ExportServices {
  synthesizeScenesBatch(
    scenes: Scene[],
    options: TtsBatchOptions,
    onProgress?: undefined,
    shouldStop?: () => boolean,
  ): Promise<TtsBatchResult>
  /** Makes room on the graphics card for its encoder. */
  prepareOmniVoiceVramForNvenc(): Promise<void>
  detectHardwareEncoders(): Promise<HardwareInfo>
  spawnFfmpegWithProgress: FfmpegRunner
  /** Shared by all exports of the program. */
  places: RenderPlaces
}

/** What a batch wants otherwise than a single export. */
export interface ExportRunOptions {
  /** The batch keeps the computer awake and answers for what was stopped. */
  isBatchChild?: boolean
  isCancelled?: () => boolean
  /** The scenes have their voices already. */
  skipTts?: boolean
  hwDecodeCuda?: boolean
  ffmpegThreads?: number
}

/** One export under way. */
export interface ExportTask {
  jobId: string
  request: StudioExportRequest
  settings: PreparedRequest
  options: ExportRunOptions
  services: ExportServices
  /** A folder of its own, gone when the export ends. */
  workDir: string
  onProgress?: ProgressListener
  signal: AbortSignal
  isStopped(): boolean
}
