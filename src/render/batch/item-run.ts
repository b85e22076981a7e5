import { type Semaphore, waitForDrives } from '../../host/index.ts'
import {
  type BatchExecutionPlan,
  type BatchJobUpdate,
  type BatchQueueDefaults,
  buildExportRequest,
  errorText,
  holdsScript,
  type OverlayPngRequest,
  type Project,
  type QueueJob,
  type RenderProgressEvent,
  type SceneOverlayPng,
} from '../../shared/index.ts'
import { untilStopped } from '../runner/cancelling.ts'
import { engineLabel, voiceScenes } from '../runner/export-project.ts'
import type { ExportRunOptions, ExportServices } from '../runner/export-task.ts'
import { prepareRequest } from '../runner/prepare-request.ts'
import { openItem } from './item-project.ts'
import { prepareItem, type ScriptServices } from './item-script.ts'
import { describeFilm, describeRendering, describeVoicing, describeWriting, RUN_TEXTS } from './run-texts.ts'

export interface ItemServices extends ScriptServices, Pick<ExportServices, 'synthesizeScenesBatch'> {
  exportStudioProject: ReturnType<typeof import('../runner/export-project.ts').createProjectExport>
}

/** The page that began a run. */
export interface BatchPage {
  onJobUpdate(update: BatchJobUpdate): void
  onRenderProgress?(event: RenderProgressEvent): void
  /** The overlay pictures of a film; nothing when the page could not draw them in time. */
  requestOverlays?(
    wanted: Omit<OverlayPngRequest, 'requestId'>,
    signal: AbortSignal,
  ): Promise<SceneOverlayPng[] | undefined>
}

/** What the items of a run share. */
export interface ItemsRun {
  services: ItemServices
  defaults: BatchQueueDefaults
  plan: BatchExecutionPlan
  /** What every export of the run is made with. */
  exportOptions: ExportRunOptions
  /** Each lets so many items in at once. Only one draws its pictures, or waits with them for its render. */
  stages: Record<'writing' | 'voicing' | 'drawing' | 'rendering', Semaphore>
  signal: AbortSignal
  page: BatchPage
}

const STAGE_PERCENT = { analyzing: 12, synthesizing: 40, rendering: 65 } as const
/** How much of an item's bar belongs to its export. */
const EXPORT_SHARE = 0.34

/** Enters a stage when there is room; who was stopped meanwhile does nothing in it. */
const enter = <T>(stage: Semaphore, signal: AbortSignal, task: () => Promise<T>): Promise<T> =>
  stage.run(() => {
    signal.throwIfAborted()
    return task()
  })

type Report = (update: Omit<BatchJobUpdate, 'jobId'>) => void

const working = (
  status: keyof typeof STAGE_PERCENT,
  progressMessage: string,
  more?: Partial<BatchJobUpdate>,
) => ({ status, progress: STAGE_PERCENT[status], progressMessage, ...more })

/** The pictures that the page draws for a film. */
async function drawOverlays(run: ItemsRun, project: Project): Promise<SceneOverlayPng[]> {
  const { selectedTemplateId, aspectRatio, scenes, brandKit, customOverlay, newsVisualConfig } = project
  const wanted = {
    templateId: selectedTemplateId,
    ...{ aspectRatio, scenes, brandKit, customOverlay, newsVisualConfig },
  }
  return (await run.page.requestOverlays?.(wanted, run.signal)) ?? []
}

/** Turns an item that has everything into its film. */
async function renderFilm(
  run: ItemsRun,
  job: QueueJob,
  project: Project,
  overlayPngs: SceneOverlayPng[],
  report: Report,
) {
  const { outputDir, exportQuality } = run.defaults
  const request = buildExportRequest(project, { jobId: job.id, outputDir, exportQuality, overlayPngs })
  let shown = 0
  const result = await run.services.exportStudioProject(
    request,
    (event) => {
      if (run.signal.aborted) return
      run.page.onRenderProgress?.(event)
      if (event.status !== 'processing' || event.progress === shown) return
      shown = event.progress
      report({
        status: 'rendering',
        progress: STAGE_PERCENT.rendering + Math.floor(event.progress * EXPORT_SHARE),
        progressMessage: `Render ${event.activeEncoder || 'MP4'}: ${event.progress}%`,
      })
    },
    run.exportOptions,
  )
  run.signal.throwIfAborted()
  if (!result.ok || !result.outputPath) throw new Error(result.errorMessage || RUN_TEXTS.noFilm)
  return result
}

/** The whole way of one item, from its source to its film. */
async function make(
  run: ItemsRun,
  queued: QueueJob,
  bgmIds: string[] | undefined,
  report: Report,
): Promise<void> {
  const { services, defaults, stages, signal, plan } = run
  const unlessStopped = <T>(work: Promise<T>) => untilStopped(work, signal)
  await unlessStopped(waitForDrives([queued, defaults]))
  const item = openItem(queued, defaults)
  const prepare = () => prepareItem(item, bgmIds, { services, defaults, untilStopped: unlessStopped })
  const { project, preparation, warnings } = holdsScript(item.project.scenes)
    ? await prepare()
    : await enter(stages.writing, signal, () => {
        report(working('analyzing', describeWriting(plan)))
        return prepare()
      })

  const settings = prepareRequest(buildExportRequest(project, { jobId: queued.id, ...defaults }))
  const voicing = describeVoicing(engineLabel(settings.speech.ttsEngine), project.scenes.length)
  const hasToWait = !stages.voicing.hasRoom
  const generatedTitle = project.projectTitle
  // From here on the studio has the script, whatever becomes of the run.
  report(
    working('synthesizing', hasToWait ? RUN_TEXTS.awaitingVoice : voicing, { preparation, generatedTitle }),
  )
  const voices = await enter(stages.voicing, signal, () => {
    if (hasToWait) report(working('synthesizing', voicing))
    const isStopped = () => signal.aborted
    return voiceScenes({ settings, options: {}, services, signal, isStopped })
  })
  const voiced = { ...project, scenes: voices.scenes }
  report(working('synthesizing', RUN_TEXTS.awaitingRender))

  const drawn = preparation.script || preparation.pictures ? undefined : queued.snapshot?.overlayPngs
  await stages.drawing.acquire()
  let leaveDrawing = () => stages.drawing.release()
  try {
    signal.throwIfAborted()
    const overlayPngs = drawn?.length ? drawn : await drawOverlays(run, voiced)
    await enter(stages.rendering, signal, async () => {
      leaveDrawing()
      leaveDrawing = () => {}
      const generated = { generatedTitle, generatedScenes: voiced.scenes }
      report(working('rendering', describeRendering(plan), generated))
      const film = await renderFilm(run, queued, voiced, overlayPngs, report)
      const hasAllTexts = voiced.scenes.every(({ id }) => overlayPngs.some(({ sceneId }) => sceneId === id))
      const notes = [
        ...warnings,
        voices.warning,
        film.warningMessage,
        hasAllTexts ? '' : RUN_TEXTS.simpleTexts,
      ]
      const { outputPath, srtOutputPath, durationSec } = film
      report({
        status: 'done',
        progress: 100,
        progressMessage: describeFilm(film.encoderUsed ?? plan.encoder, notes),
        ...{ outputPath, srtOutputPath, durationSec },
        ...generated,
      })
    })
  } finally {
    leaveDrawing()
  }
}

/** Only plain errors carry a sentence for the user; all others are faults of the program. */
function explain(error: unknown): string {
  if (error instanceof Error && error.name === 'Error') return errorText(error)
  console.error('[batch]', error)
  return RUN_TEXTS.noFilm
}

/** Makes the film of one item and reports on the way. Never rejects; answers whether there is a film. */
export async function makeItem(run: ItemsRun, job: QueueJob, bgmIds: string[] | undefined): Promise<boolean> {
  const report: Report = (update) => run.page.onJobUpdate({ jobId: job.id, ...update })
  try {
    run.signal.throwIfAborted()
    await make(run, job, bgmIds, report)
    return true
  } catch (error) {
    if (run.signal.aborted) report({ status: 'idle', progress: 0, progressMessage: RUN_TEXTS.stopped })
    else report({ status: 'error', progress: 0, errorMessage: explain(error) })
    return false
  }
}
