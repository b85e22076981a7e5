import { holdsScript, holdsSettings, type QueueJob } from '../../../shared/index.ts'
import { changeEach, patched } from '../records.ts'

type FollowedSettings = Partial<
  Pick<QueueJob, 'targetLanguage' | 'targetDurationPreset' | 'customDurationSec'>
>

/** Jobs that wait without a script take the studio's language and length; a written script keeps its own. */
export function followInWaitingJobs(queue: readonly QueueJob[], settings: FollowedSettings): QueueJob[] {
  return changeEach(queue, (job) => {
    if (job.status !== 'idle' || holdsScript(job.snapshot?.scenes)) return job
    const hasOwnSettings = job.snapshot && holdsSettings(job.snapshot)
    return patched(job, {
      ...settings,
      ...(hasOwnSettings && { snapshot: patched(job.snapshot!, settings) }),
    })
  })
}
