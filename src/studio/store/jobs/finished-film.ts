import { presentFilmOf, type QueueJob, resolveJobWorkspaceMode } from '../../../shared/index.ts'
import { changeEach, patched } from '../records.ts'
import type { StudioState } from '../state.ts'
import { openJob } from './open-job.ts'
import { liveWorkspaceMode } from './workspaces.ts'

export const CHANGED_SINCE_FILM = 'Đã sửa sau lần xuất trước — chờ xuất lại'

/** What no film is made from: one that says what the dictionary reads differently now is never up to date. */
export const READ_DIFFERENTLY = 'read.differently'

/** The film that a job would get now; that of the open one is made from the screen. */
function filmOfJob(state: StudioState, job: QueueJob): string {
  const inputSourceMode = resolveJobWorkspaceMode(job)
  const isOpen = job.id === state.activeQueueJobId && inputSourceMode === liveWorkspaceMode(state)
  return presentFilmOf(isOpen ? state : { ...state, ...openJob(state, 0, job), inputSourceMode })
}

/** Whether the film of the project on screen is the one that it would get now. One of former versions is taken to. */
export const isFilmOfScreen = (state: StudioState): boolean =>
  !state.filmContents || state.filmContents === presentFilmOf(state)

/**
 * The queue after a change: a job is finished only while its film is the one that it would get now. Corrected ones
 * wait again, and are finished once more when the correction is taken back.
 */
export function settleFinishedJobs(before: StudioState, after: StudioState): QueueJob[] {
  if (before.queue === after.queue) return after.queue
  return changeEach(after.queue, (job, place) => {
    const film = job.filmContents
    const isSame = before.queue[place]?.id === job.id
    const former = isSame ? before.queue[place] : before.queue.find(({ id }) => id === job.id)
    if (!film || !former || job === former) return job
    const isNow = filmOfJob(after, job) === film
    const wasNow = () => filmOfJob(before, former) === film
    if (job.status === 'done' && !isNow && (film !== former.filmContents || wasNow()))
      return patched(job, { status: 'idle', progress: 0, progressMessage: CHANGED_SINCE_FILM })
    if (job.status === 'idle' && isNow && !wasNow())
      return patched(job, { status: 'done', progress: 100, progressMessage: undefined })
    return job
  })
}

/** Restored jobs: whatever a new version or a lost file changes in them, finished ones stay so until the user does. */
export const keepFinished = (state: StudioState): QueueJob[] =>
  changeEach(state.queue, (job) =>
    job.status === 'done' && job.outputPath ? patched(job, { filmContents: filmOfJob(state, job) }) : job,
  )
