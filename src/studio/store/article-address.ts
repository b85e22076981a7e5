import type { StudioState } from './state.ts'

/** The open item of the queue, if the project on screen has one. */
export const findOpenJob = ({ queue, activeQueueJobId }: StudioState) =>
  queue.find(({ id }) => id === activeQueueJobId)

/** The web address that the open article comes from. */
export function findArticleAddress(studio: StudioState): string {
  const job = findOpenJob(studio)
  return studio.sourceUrl.trim() || (job?.sourceType === 'url' ? job.sourceInput.trim() : '')
}
