import {
  holdsSame,
  type InputSourceMode,
  type ProjectSettings,
  patched,
  presentFilmOf,
  type QueueJob,
  type Scene,
  type SceneOverlayPng,
} from '../../../shared/index.ts'
import type { Moment } from '../action-row.ts'
import { getDemoScenesForTemplate } from '../scenes/demo-scenes.ts'
import type { StudioState } from '../state.ts'
import { withFilmOfScreen } from './finished-film.ts'
import { freezeStudio, jobMarks, jobSettings } from './job-snapshot.ts'
import { liveWorkspaceMode } from './workspaces.ts'

type JobSource = Pick<QueueJob, 'id' | 'title' | 'sourceType' | 'sourceInput'> & Partial<QueueJob>

/** A job that waits at the end of the queue, with the settings of a project or of a new one. */
export const newJob = (settings: ProjectSettings, mode: InputSourceMode, source: JobSource): QueueJob => ({
  ...jobSettings(settings, mode),
  ...source,
  status: 'idle',
  progress: 0,
})

/** An id for a project that is or will be a job. */
export function unusedProjectId({ queue, projectId, modeWorkspaces }: StudioState, now: number): string {
  const { article, video } = modeWorkspaces
  const taken = new Set([...queue.map((job) => job.id), projectId, article.projectId, video.projectId])
  let stamp = now
  while (taken.has(`studio-${stamp}`)) stamp++
  return `studio-${stamp}`
}

/** From what a job of the project on screen would be made. */
export function sourceOfScreen(state: StudioState): Pick<QueueJob, 'sourceType' | 'sourceInput'> {
  const address = state.sourceUrl.trim()
  if (address) return { sourceType: 'url', sourceInput: address }
  const isVideo = liveWorkspaceMode(state) === 'video'
  const clipPath = isVideo ? state.assets.find((asset) => asset.kind === 'video')?.path : undefined
  if (clipPath) return { sourceType: 'files', sourceInput: clipPath }
  return { sourceType: 'topic', sourceInput: state.topicPrompt.trim() || state.projectTitle }
}

/** Whether the source of the project on screen has never been read, so that its job must begin there. */
export function needsReading({ sourceUrl, isDemoProject, lastAnalyzedUrl, scenes }: StudioState): boolean {
  const address = sourceUrl.trim()
  const isUnread = address !== '' && (isDemoProject || address !== lastAnalyzedUrl)
  return isUnread || (isDemoProject && !scenes.some((scene) => scene.mediaPath?.trim()))
}

/** Whether a job holds the scenes of the project on screen. */
export const isFiled = ({ queue, scenes }: Pick<StudioState, 'queue' | 'scenes'>): boolean =>
  queue.some((job) => holdsSame(job.snapshot?.scenes, scenes))

/** Puts the project on screen into the queue as a job of its own; one that needs its source read goes without scenes. */
export function snapshotStudioToQueue(
  state: StudioState,
  { now }: Moment,
  overlayPngs?: SceneOverlayPng[],
): Pick<StudioState, 'queue'> {
  const mode = liveWorkspaceMode(state)
  const topic = state.topicPrompt.trim()
  const added = state.assets

  const job = newJob(state, mode, {
    id: unusedProjectId(state, now),
    title: state.projectTitle || `Project ${state.queue.length + 1}`,
    ...sourceOfScreen(state),
    ...(topic && { topicOrOffer: topic }),
    ...patched<Partial<QueueJob>>({}, jobMarks(state)),
    ...(added.length > 0 && { addedAssets: added }),
    snapshot: needsReading(state)
      ? { projectTitle: state.projectTitle, scenes: [], projectDelogoRegions: state.projectDelogoRegions }
      : {
          ...freezeStudio(state),
          scenes: state.scenes,
          projectDelogoRegions: state.projectDelogoRegions,
          ...(overlayPngs?.length && { overlayPngs }),
        },
  })
  return { queue: [...state.queue, job] }
}

/** Whether a project holds something of the user's: her media, a text, a line that is not the demo's, or a run's order. */
function isOwnWork(state: StudioState): boolean {
  if (state.scriptDraft.trim()) return true
  if (state.projectId && (state.sourceUrl.trim() || state.topicPrompt.trim())) return true
  const demo = getDemoScenesForTemplate(state.selectedTemplateId, liveWorkspaceMode(state))
  const demoLines = new Set(demo.map((scene) => scene.ttsSpokenText.trim()))
  const isOwn = ({ mediaPath, ttsSpokenText }: Scene): boolean =>
    Boolean(mediaPath) || (ttsSpokenText.trim() !== '' && !demoLines.has(ttsSpokenText.trim()))
  return !state.isDemoProject && state.scenes.some(isOwn)
}

/** The queue before another project opens: with the one on screen and its film, unless a job holds it already. */
export function queueWithProject(state: StudioState, moment: Moment): QueueJob[] {
  const { queue, lastExportPath, filmContents, filmQuality } = state
  const isKept = state.activeQueueJobId !== null || state.isCleared || isFiled(state)
  if (isKept || !isOwnWork(state)) return queue
  // An address typed since would count as a source to be read first, and the scenes would stay behind.
  const read = state.isDemoProject ? state : { ...state, lastAnalyzedUrl: state.sourceUrl.trim() }
  const filed = snapshotStudioToQueue(read, moment).queue
  return filed.with(-1, {
    ...filed.at(-1)!,
    id: state.projectId || filed.at(-1)!.id,
    ...(lastExportPath && {
      ...withFilmOfScreen(state),
      outputPath: lastExportPath,
      filmContents: filmContents || presentFilmOf(state),
      filmQuality,
      srtOutputPath: state.lastSrtPath,
    }),
  })
}
