import type { NewsCrawlProgress, SubtitleOcrResult } from '../shared/index.ts'
import type { RelatedNewsHarvest, RelatedNewsHarvestOptions } from './related-news/related-news.ts'

/** A video of a platform, as it was downloaded. */
export interface YtdlpDownloadResult {
  videoPath: string
  title: string
  description: string
  uploader: string
}

/** Who waits for a harvest. */
export interface HarvestAsker {
  /** By which `cancelNewsCrawl` stops it. */
  runId?: string
  /** Ends it when nobody wants its answer any more. */
  signal?: AbortSignal
  /** Told how much of a single video has come in. */
  onProgress?: (progress: NewsCrawlProgress) => void
}

/** What the harvest can use of others. Without a service its step is left out. */
export interface HarvestServices {
  runYtdlpDownload?: (address: string, folder: string) => Promise<YtdlpDownloadResult>
  /** Finds burned-in subtitles. */
  detectSubtitleRegionsFromVideo?: (
    videoPath: string,
    request: { maxRegions: number; durationSec: number },
  ) => Promise<Pick<SubtitleOcrResult, 'ok' | 'regions' | 'errorMessage'>>
  harvestRelatedNewsAndImages?: (options: RelatedNewsHarvestOptions) => Promise<RelatedNewsHarvest>
}
