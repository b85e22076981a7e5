import type { InputSourceMode, ProjectSettings, QueueJob, SceneOverlayPng } from '../../../shared/index.ts'
import type { Moment } from '../action-row.ts'
import { holdsSame } from '../records.ts'
import type { StudioState } from '../state.ts'
import { freezeStudio, jobSettings } from './job-snapshot.ts'
import { liveWorkspaceMode } from './workspaces.ts'

type JobSource = Pick<QueueJob, 'id' | 'title' | 'sourceType' | 'sourceInput'> & Partial<QueueJob>

/** A job that waits at the end of the queue, with the settings of a project or of a new one. */
export const newJob = (settings: ProjectSettings, mode: InputSourceMode, source: JobSource): QueueJob => ({
  ...jobSettings(settings, mode),
  ...source,
  status: 'idle',
  progress: 0,
})

/** Puts the project on screen into the queue as a job of its own; one that needs its source read goes without scenes. */
export function snapshotStudioToQueue(
  state: StudioState,
  { now }: Moment,
  overlayPngs?: SceneOverlayPng[],
): Pick<StudioState, 'queue'> {
  const mode = liveWorkspaceMode(state)
  const address = state.sourceUrl.trim()
  const topic = state.topicPrompt.trim()
  const clipPath = mode === 'video' ? state.assets.find((asset) => asset.kind === 'video')?.path : undefined
  const source: Pick<QueueJob, 'sourceType' | 'sourceInput'> = address
    ? { sourceType: 'url', sourceInput: address }
    : clipPath
      ? { sourceType: 'files', sourceInput: clipPath }
      : { sourceType: 'topic', sourceInput: topic || state.projectTitle }
  const isUnread = Boolean(address) && (state.isDemoProject || address !== state.lastAnalyzedUrl)
  const isBareDemo = state.isDemoProject && !state.scenes.some((scene) => scene.mediaPath?.trim())
  const needsReading = isUnread || isBareDemo

  const taken = new Set(state.queue.map((job) => job.id))
  let stamp = now
  while (taken.has(`studio-${stamp}`)) stamp++
  const job = newJob(state, mode, {
    id: `studio-${stamp}`,
    title: state.projectTitle || `Project ${state.queue.length + 1}`,
    ...source,
    ...(topic && { topicOrOffer: topic }),
    snapshot: {
      ...freezeStudio(state),
      exportQuality: state.exportQuality,
      scenes: needsReading ? [] : state.scenes,
      projectDelogoRegions: state.projectDelogoRegions,
      ...(!needsReading && overlayPngs?.length && { overlayPngs }),
    },
  })
  return { queue: [...state.queue, job] }
}

/**
 * The queue before another project opens: with the one on screen, when that is work of the user's which no job
 * and no video holds yet. It would be gone otherwise.
 */
export function queueWithProject(state: StudioState, moment: Moment): QueueJob[] {
  const { scenes, queue } = state
  const isOwnWork =
    !state.isDemoProject && scenes.some((scene) => scene.mediaPath || scene.ttsSpokenText.trim())
  const isKept =
    state.activeQueueJobId !== null ||
    state.lastExportPath !== '' ||
    queue.some((job) => holdsSame(job.snapshot?.scenes, scenes))
  if (!isOwnWork || isKept) return queue
  // An address typed since would count as a source to be read first, and the scenes would stay behind.
  return snapshotStudioToQueue({ ...state, lastAnalyzedUrl: state.sourceUrl.trim() }, moment).queue
}
