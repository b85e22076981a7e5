import type {
  BatchHarvestRequest,
  BatchHarvestResult,
  HarvestOptions,
  NewsCrawlProgress,
  SourceBundle,
} from '../shared/index.ts'
import { batchHarvest } from './harvest/batch-harvest.ts'
import { harvestSource } from './harvest/source-harvest.ts'
import type { HarvestServices } from './harvest-services.ts'

/** What turns addresses into sources. */
export interface Intake {
  /** An article, clip or video of a platform as local files; a failure is an answer too. */
  harvestSourceFromUrl(address: string, options?: HarvestOptions): Promise<SourceBundle>
  /** Several articles with their progress. */
  batchHarvestDiscoveredArticles(
    request: BatchHarvestRequest,
    onProgress?: (progress: NewsCrawlProgress) => void,
  ): Promise<BatchHarvestResult>
}

/** Sets the harvest up with the services that are there. */
export function createIntake(services: HarvestServices = {}): Intake {
  const harvestSourceFromUrl: Intake['harvestSourceFromUrl'] = (address, options) =>
    harvestSource(services, address, options)
  return {
    harvestSourceFromUrl,
    batchHarvestDiscoveredArticles: (request, onProgress) =>
      batchHarvest(harvestSourceFromUrl, request, onProgress),
  }
}
