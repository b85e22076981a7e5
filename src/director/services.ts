import type {
  RelatedNewsHarvest,
  RelatedNewsHarvestOptions,
  SceneImageEnrichment,
  SceneImageEnrichmentRequest,
} from '../intake/index.ts'

/** What the director can use of others. Without a service its step is left out. */
export interface DirectorServices {
  /** The folder for a job's downloaded pictures; they stay, because scenes show them. */
  getHarvestDirForJob?: (jobKey: string) => string | Promise<string>
  harvestRelatedNewsAndImages?: (options: RelatedNewsHarvestOptions) => Promise<RelatedNewsHarvest>
  enrichScenesWithDistinctWebImages?: (request: SceneImageEnrichmentRequest) => Promise<SceneImageEnrichment>
}
