import type { DelogoRect, MediaAsset } from '../shared/index.ts'

/** A video of a platform, as it was downloaded. */
export interface YtdlpDownloadResult {
  videoPath: string
  title: string
  description: string
  uploader: string
}

export interface SubtitleOcrResult {
  ok: boolean
  regions: DelogoRect[]
}

export interface RelatedNewsRequest {
  query: string
  excludeUrl: string
  outDir: string
  existingFingerprints: unknown[]
  maxArticles: number
  maxNewImages: number
  maxNewVideos: number
}

export interface RelatedNewsHarvest {
  supplementaryText: string
  newAssets: MediaAsset[]
  relatedArticlesCount: number
}

/** What the harvest can use of others. Without a service its step is left out. */
export interface HarvestServices {
  runYtdlpDownload?: (address: string, folder: string) => Promise<YtdlpDownloadResult>
  /** Finds burned-in subtitles. */
  detectSubtitleRegionsFromVideo?: (
    videoPath: string,
    request: { maxRegions: number; durationSec: number },
  ) => Promise<SubtitleOcrResult>
  harvestRelatedNewsAndImages?: (request: RelatedNewsRequest) => Promise<RelatedNewsHarvest>
}
