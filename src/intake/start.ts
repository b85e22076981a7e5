import type {
  BatchHarvestRequest,
  BatchHarvestResult,
  HarvestOptions,
  NewsCrawlProgress,
  NewsDiscoveryRequest,
  NewsDiscoveryResult,
  SourceBundle,
} from '../shared/index.ts'
import { batchHarvest } from './harvest/batch-harvest.ts'
import { harvestSource, isDirectVideo } from './harvest/source-harvest.ts'
import type { HarvestAsker, HarvestServices } from './harvest-services.ts'
import { CrawlRuns } from './news/crawl-runs.ts'
import { discoverWebsiteArticles } from './news/discovery.ts'

/** What turns addresses into sources. */
export interface Intake {
  /** An article, clip or video of a platform as local files; a failure is an answer too. */
  harvestSourceFromUrl(address: string, options?: HarvestOptions, asker?: HarvestAsker): Promise<SourceBundle>
  /** Several articles with their progress. */
  batchHarvestDiscoveredArticles(
    request: BatchHarvestRequest,
    onProgress?: (progress: NewsCrawlProgress) => void,
  ): Promise<BatchHarvestResult>
  /** The newest or most read stories of a news site. */
  discoverWebsiteArticles(
    request: NewsDiscoveryRequest,
    onProgress?: (progress: NewsCrawlProgress) => void,
  ): Promise<NewsDiscoveryResult>
  /**
   * Stops the search for stories, the batch or the harvest with this id; without an id, all that have begun. What they
   * have by then is their answer.
   */
  cancelNewsCrawl(runId?: string): void
}

/** Sets the harvest up with the services that are there. */
export function createIntake(services: HarvestServices = {}): Intake {
  const runs = new CrawlRuns()
  const harvestSourceFromUrl: Intake['harvestSourceFromUrl'] = (address, options, asker = {}) =>
    runs.run(asker.runId, (stop) => {
      const signal = asker.signal ? AbortSignal.any([stop, asker.signal]) : stop
      return harvestSource(services, address, options, { ...asker, signal })
    })
  return {
    harvestSourceFromUrl,
    batchHarvestDiscoveredArticles: (request, onProgress) =>
      runs.run(request.runId, (signal) =>
        batchHarvest(
          // Articles under way still come in after a stop; a video may take its minutes.
          (address, options) =>
            harvestSource(services, address, options, isDirectVideo(address) ? { signal, onProgress } : {}),
          request,
          onProgress,
          () => signal.aborted,
        ),
      ),
    discoverWebsiteArticles: (request, onProgress = () => {}) =>
      runs.run(request.runId, (signal) => discoverWebsiteArticles(request, onProgress, () => signal.aborted)),
    cancelNewsCrawl: (runId) => runs.cancel(runId),
  }
}
