import { filmContentsOf, type QueueJob, resolveJobWorkspaceMode, type Scene } from '../../../shared/index.ts'
import { changeEach, patched } from '../records.ts'
import type { StudioState } from '../state.ts'
import { liveWorkspaceMode } from './workspaces.ts'

export const CHANGED_SINCE_FILM = 'Đã sửa sau lần xuất trước — chờ xuất lại'

type Queued = Pick<StudioState, 'queue' | 'scenes' | 'activeQueueJobId' | 'inputSourceMode'>

/** What a job shows at this moment; one without a script is shown on the screen only. */
function presentScenes(state: Queued, job: QueueJob): Scene[] | undefined {
  const isOpen =
    job.id === state.activeQueueJobId && resolveJobWorkspaceMode(job) === liveWorkspaceMode(state)
  return isOpen ? state.scenes : job.snapshot?.scenes
}

/** Whether a film shows the present lines, headlines and pictures. One of former versions is taken to. */
export const isFilmOf = (film: string, scenes: readonly Scene[] = []): boolean =>
  !film || filmContentsOf(scenes) === film

/**
 * The queue after a change: a job is finished only while its film shows what its scenes do. Corrected ones wait
 * again, and are finished once more when the correction is taken back.
 */
export function settleFinishedJobs(before: Queued, after: Queued): QueueJob[] {
  if (before.queue === after.queue && before.scenes === after.scenes) return after.queue
  return changeEach(after.queue, (job, place) => {
    const film = job.filmContents
    if (!film) return job
    const isSame = before.queue[place]?.id === job.id
    const former = isSame ? before.queue[place] : before.queue.find(({ id }) => id === job.id)
    if (!former) return job
    const [formerScenes, scenes] = [presentScenes(before, former), presentScenes(after, job)]
    if (!scenes?.length || (scenes === formerScenes && film === former.filmContents)) return job
    const isNow = isFilmOf(film, scenes)
    if (job.status === 'done' && !isNow && (film !== former.filmContents || isFilmOf(film, formerScenes)))
      return patched(job, { status: 'idle', progress: 0, progressMessage: CHANGED_SINCE_FILM })
    if (job.status === 'idle' && isNow && !isFilmOf(film, formerScenes))
      return patched(job, { status: 'done', progress: 100, progressMessage: undefined })
    return job
  })
}
