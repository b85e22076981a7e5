export { createDirector, type Director } from './director.ts'
export type {
  DirectorServices,
  RelatedNewsHarvest,
  RelatedNewsOptions,
  SceneImageEnrichment,
  SceneImageEnrichmentRequest,
} from './services.ts'
