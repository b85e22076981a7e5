import type { DelogoRect, MediaAsset } from './media.ts'

export type SourceKind = 'article' | 'direct_video' | 'video_platform' | 'article_video'

/** What the harvest of an address gives. */
export interface SourceBundle {
  ok: boolean
  sourceUrl: string
  sourceKind: SourceKind
  title: string
  siteName: string
  publishedDateText: string
  cleanBodyText: string
  assets: MediaAsset[]
  errorMessage?: string
  autoDelogoRegions?: DelogoRect[]
  relatedArticlesCount?: number
}

export interface HarvestOptions {
  autoScanOcr?: boolean
  enrichRelatedWeb?: boolean
  preferVideo?: boolean
  skipEmbeddedVideos?: boolean
  maxImages?: number
}

export interface HarvestUrlRequest {
  url: string
  autoScanOcr?: boolean
  enrichRelatedWeb?: boolean
  preferVideo?: boolean
}

export interface BatchHarvestArticle {
  url: string
  title?: string
  summary?: string
  thumbnailUrl?: string
}

export interface BatchHarvestRequest {
  articles: BatchHarvestArticle[]
  autoScanOcr?: boolean
  enrichRelatedWeb?: boolean
  concurrency?: number
}

export interface BatchHarvestItem {
  url: string
  ok: boolean
  bundle?: SourceBundle
  errorMessage?: string
}

export interface BatchHarvestResult {
  ok: boolean
  cancelled?: boolean
  totalRequested: number
  successCount: number
  failedCount: number
  items: BatchHarvestItem[]
}

export interface NewsCrawlProgress {
  phase: string
  completed: number
  total: number
  message: string
  currentTitle?: string
  currentUrl?: string
  itemResult?: {
    url: string
    ok: boolean
    mediaCount: number
    localThumbnailPath?: string
    errorMessage?: string
  }
}
