import type { Intake } from '../../intake/index.ts'
import type { BridgeHandlers } from './contract.ts'

/** Answers the page's requests for articles and clips behind addresses. */
export function intakeHandlers(intake: Intake) {
  return {
    harvestSourceFromUrl: (origin, { url, runId, autoScanOcr, enrichRelatedWeb, preferVideo }) =>
      intake.harvestSourceFromUrl(
        url,
        { autoScanOcr, enrichRelatedWeb, preferVideo },
        { runId, onProgress: (progress) => origin.push('onNewsCrawlProgress', progress) },
      ),
    batchHarvestArticles: (origin, request) =>
      intake.batchHarvestDiscoveredArticles(request, (progress) =>
        origin.push('onNewsCrawlProgress', progress),
      ),
  } satisfies Partial<BridgeHandlers>
}
