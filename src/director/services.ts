import type { MediaAsset, Scene } from '../shared/index.ts'

/** What the director can use of others. Without a service its step is left out. */
export interface DirectorServices {
  /** The folder for a job's downloaded pictures; they stay, because scenes show them. */
  getHarvestDirForJob?: (jobKey: string) => string | Promise<string>
  harvestRelatedNewsAndImages?: (options: RelatedNewsOptions) => Promise<RelatedNewsHarvest>
  enrichScenesWithDistinctWebImages?: (request: SceneImageEnrichmentRequest) => Promise<SceneImageEnrichment>
}

export interface RelatedNewsOptions {
  query: string
  excludeUrl?: string
  outDir: string
  existingFingerprints: []
  maxArticles: number
  maxNewImages: number
}

export interface RelatedNewsHarvest {
  supplementaryText: string
  newAssets: MediaAsset[]
  relatedArticlesCount: number
}

export interface SceneImageEnrichmentRequest {
  scenes: Scene[]
  assets: MediaAsset[]
  articleTitle: string
  sourceUrl?: string
  templateId: string
  seedKey: string
}

export interface SceneImageEnrichment {
  scenes: Scene[]
  allAssets: MediaAsset[]
  enrichedAssets: MediaAsset[]
  relatedArticlesCount: number
}
