import type { Intake } from '../../intake/index.ts'
import type { BridgeHandlers } from './contract.ts'

/** Answers the page's requests for the stories of news sites. */
export function newsHandlers(intake: Intake) {
  return {
    discoverWebsiteArticles: (origin, request) =>
      intake.discoverWebsiteArticles(request, (progress) => origin.push('onNewsCrawlProgress', progress)),
    cancelNewsCrawl: (_origin, runId) => intake.cancelNewsCrawl(runId),
  } satisfies Partial<BridgeHandlers>
}
