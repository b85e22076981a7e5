import type { QueueJob } from '../../shared/index.ts'
import { changeEach, patched } from './records.ts'

export type FollowedSettings = Partial<
  Pick<QueueJob, 'targetLanguage' | 'targetDurationPreset' | 'customDurationSec'>
>

/** Jobs that wait without a script take the studio's language and length; a written script keeps its own. */
export function followInWaitingJobs(queue: readonly QueueJob[], settings: FollowedSettings): QueueJob[] {
  return changeEach(queue, (job) => {
    if (job.status !== 'idle' || job.snapshot?.scenes?.length) return job
    const snapshot = job.snapshot && patched(job.snapshot, settings)
    return patched(job, { ...settings, ...(snapshot && { snapshot }) })
  })
}
