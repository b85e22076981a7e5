import {
  beginProject,
  creditOf,
  holdsScript,
  type InputSourceMode,
  isStudioWorkspaceMode,
  type ModeWorkspaceSlice,
  type QueueJob,
  type QueueJobSnapshot,
  resolveJobWorkspaceMode,
  type Scene,
  settingsOfJob,
} from '../../../shared/index.ts'
import type { Change, Moment } from '../action-row.ts'
import { changeById, holdsSame, patched } from '../records.ts'
import type { StudioState } from '../state.ts'
import { freezeScenes, freezeStudio, jobSettings, studioHoldsScript } from './job-snapshot.ts'
import { openJob } from './opened-job.ts'
import { queueWithProject } from './studio-job.ts'
import { captureLiveModeWorkspaceSlice, liveWorkspaceMode, sanitizeModeWorkspaceSlice } from './workspaces.ts'

/** A change of the workspace on screen, with its slice kept in step. */
export function onScreen(state: StudioState, change: Partial<StudioState>): Partial<StudioState> {
  const next = { ...state, ...change }
  return {
    ...change,
    modeWorkspaces: {
      ...next.modeWorkspaces,
      [liveWorkspaceMode(next)]: captureLiveModeWorkspaceSlice(next),
    },
  }
}

/**
 * What the job keeps of the screen: a script with all settings, or scenes that were changed since it came up
 * without one. A script that a batch wrote meanwhile is never replaced by less.
 */
function snapshotOfScreen(state: StudioState, job: QueueJob): QueueJobSnapshot | undefined {
  if (studioHoldsScript(state)) return freezeStudio(state)
  if (holdsScript(job.snapshot?.scenes)) return job.snapshot
  const withoutIds = (scenes: readonly Scene[]): object[] => scenes.map((scene) => ({ ...scene, id: '' }))
  const isAsOpened = holdsSame(withoutIds(openJob(state, 0, job).scenes), withoutIds(state.scenes))
  return isAsOpened ? job.snapshot : freezeScenes(state, job.snapshot)
}

/** Copies the studio into the open job, so that the job has the latest edits. */
export function syncActiveStudioToQueueJob(state: StudioState): Change {
  const mode = liveWorkspaceMode(state)
  const job = state.queue.find(({ id }) => id === state.activeQueueJobId)
  if (!job || resolveJobWorkspaceMode(job) !== mode) return null
  const added = state.assets.filter((asset) => asset.isAdded)
  const credit = creditOf(state)
  return {
    queue: changeById(state.queue, job.id, (old) =>
      patched(old, {
        ...jobSettings(state, mode),
        title: state.projectTitle || old.title,
        snapshot: snapshotOfScreen(state, job),
        addedAssets: added.length ? added : undefined,
        credit: Object.keys(credit).length > 0 ? credit : undefined,
      }),
    ),
  }
}

/** A workspace as it comes on the screen, with the settings of its project. */
export function showWorkspace(
  state: Pick<StudioState, 'queue' | 'lastChoices'>,
  mode: InputSourceMode,
  { settings, credit: _former, ...contents }: ModeWorkspaceSlice,
): Partial<StudioState> {
  const job = state.queue.find(({ id }) => id === contents.activeQueueJobId)
  if (job) return { ...contents, ...settingsOfJob(state.lastChoices, job) }
  const isOwn = settings && !contents.isDemoProject
  return { ...contents, ...(isOwn ? settings : beginProject(state.lastChoices, mode)) }
}

/** Puts the workspace on screen away, with its open job up to date, and brings back that of the other mode. */
export function setInputSourceMode(state: StudioState, mode: InputSourceMode): Change {
  if (!isStudioWorkspaceMode(mode) || mode === state.inputSourceMode) return null
  const left = { ...state, ...syncActiveStudioToQueueJob(state) }
  const slice = sanitizeModeWorkspaceSlice(
    mode,
    left.modeWorkspaces[mode],
    left.lastChoices[mode].selectedTemplateId,
    left.queue,
  )
  const former = liveWorkspaceMode(state)
  return {
    queue: left.queue,
    ...showWorkspace(left, mode, slice),
    inputSourceMode: mode,
    modeWorkspaces: {
      ...left.modeWorkspaces,
      [former]: captureLiveModeWorkspaceSlice(left),
      [mode]: slice,
    },
    isPlaying: false,
    stageToolMode: 'preview',
    selectedStageTarget: null,
    isScriptModalOpen: false,
  }
}

/**
 * What comes before another project takes the place of the one on screen: the workspace that it belongs to
 * comes up, and the job open there gets the latest edits. None of it is an undo step.
 */
export function makeRoom(state: StudioState, mode: InputSourceMode): Change {
  const switched = setInputSourceMode(state, mode)
  const entered = { ...state, ...switched }
  const synced = syncActiveStudioToQueueJob(entered)
  return switched || synced ? { ...switched, ...synced } : null
}

/** Whether opening the open job again has a script to bring that the screen does not show. */
function bringsNothing(state: StudioState, jobId: string): boolean {
  const job = state.queue.find(({ id }) => id === jobId)
  return jobId === state.activeQueueJobId && (studioHoldsScript(state) || !holdsScript(job?.snapshot?.scenes))
}

/** What comes before a job is opened. */
export function makeRoomForJob(state: StudioState, _moment: Moment, jobId: string): Change {
  const job = state.queue.find(({ id }) => id === jobId)
  const mode = job ? resolveJobWorkspaceMode(job) : liveWorkspaceMode(state)
  const switched = setInputSourceMode(state, mode)
  const entered = { ...state, ...switched }
  // The script that a batch wrote into the open job must not be overwritten before it is shown.
  const copies = entered.activeQueueJobId !== jobId || bringsNothing(entered, jobId)
  const synced = copies ? syncActiveStudioToQueueJob(entered) : null
  return switched || synced ? { ...switched, ...synced } : null
}

/** Brings a job into the studio. */
export function selectQueueJobForEditing(state: StudioState, moment: Moment, jobId: string): Change {
  const job = state.queue.find(({ id }) => id === jobId)
  if (!job || bringsNothing(state, jobId)) return null
  return onScreen(state, {
    ...openJob(state, moment.now, job),
    queue: queueWithProject(state, moment),
    isPlaying: false,
    stageToolMode: 'preview',
  })
}
