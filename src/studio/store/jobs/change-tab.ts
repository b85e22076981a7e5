import {
  beginProject,
  type InputSourceMode,
  isStudioWorkspaceMode,
  type ModeWorkspaceSlice,
  resolveJobWorkspaceMode,
  settingsOfJob,
} from '../../../shared/index.ts'
import type { Change, Moment } from '../action-row.ts'
import type { StudioState } from '../state.ts'
import { queueWithProject } from './new-job.ts'
import { openJob } from './open-job.ts'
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

/** Puts the workspace on screen away, and brings back that of the other mode. */
export function setInputSourceMode(state: StudioState, mode: InputSourceMode): Change {
  if (!isStudioWorkspaceMode(mode) || mode === state.inputSourceMode) return null
  const { modeWorkspaces, lastChoices, queue } = state
  const { selectedTemplateId } = lastChoices[mode]
  const slice = sanitizeModeWorkspaceSlice(mode, modeWorkspaces[mode], selectedTemplateId, queue)
  return {
    ...showWorkspace(state, mode, slice),
    inputSourceMode: mode,
    modeWorkspaces: {
      ...modeWorkspaces,
      [liveWorkspaceMode(state)]: captureLiveModeWorkspaceSlice(state),
      [mode]: slice,
    },
    isPlaying: false,
    stageToolMode: 'preview',
    selectedStageTarget: null,
    isScriptModalOpen: false,
  }
}

/** What comes before a job is opened: the workspace that it belongs to comes up. It is no undo step. */
export function makeRoomForJob(state: StudioState, _moment: Moment, jobId: string): Change {
  const job = state.queue.find(({ id }) => id === jobId)
  return job ? setInputSourceMode(state, resolveJobWorkspaceMode(job)) : null
}

/** Brings a job into the studio. */
export function selectQueueJobForEditing(state: StudioState, moment: Moment, jobId: string): Change {
  const job = state.queue.find(({ id }) => id === jobId)
  if (!job || jobId === state.activeQueueJobId) return null
  return onScreen(state, {
    ...openJob(state, moment.now, job),
    queue: queueWithProject(state, moment),
    isPlaying: false,
    stageToolMode: 'preview',
  })
}
