import { existsSync } from 'node:fs'
import { mkdir, rm, stat } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import {
  probeMediaFile,
  renameWithRetry,
  sanitizeLocalMediaPath,
  standardOutputDir,
  writeFileAtomic,
} from '../../host/index.ts'
import {
  errorText,
  roundToDecimals,
  type StudioExportRequest,
  type StudioExportResult,
} from '../../shared/index.ts'
import { safeFileId } from '../compiler/work-files.ts'
import { prepareSubtitleAssetsForRender } from '../subtitle-files.ts'
import { explainWriteError } from '../write-errors.ts'
import { encode } from './encode.ts'
import type { ExportRunOptions, ExportServices, ExportTask } from './export-task.ts'
import { CANCELLED, DISK_FULL, type ProgressListener } from './ffmpeg-run.ts'
import { hasAnythingToShow, prepareRequest } from './prepare-request.ts'
import type { RenderState } from './run-state.ts'
import { prepareSceneInputs } from './scene-inputs.ts'
import { voiceScenes } from './voice-scenes.ts'

const SMALLEST_VIDEO_BYTES = 10_000
const NOTHING_TO_SHOW =
  'Dự án chưa có ảnh hay video nào dùng được. Hãy tạo kịch bản bằng AI trước rồi xuất lại.'
const DAMAGED = 'File MP4 bị thiếu hoặc hỏng. Hãy xuất lại.'
const NO_OUTPUT_FOLDER = 'Không tạo được thư mục lưu video. Hãy chọn thư mục khác.'
const NO_WORK_FOLDER = 'Không tạo được thư mục tạm để dựng video. Hãy kiểm tra dung lượng ổ đĩa rồi xuất lại.'

const randomLetters = (count: number) =>
  Array.from({ length: count }, () => Math.floor(Math.random() * 36).toString(36)).join('')

async function makeFolder(folder: string, problem: string): Promise<string> {
  try {
    await mkdir(folder, { recursive: true })
    return folder
  } catch (cause) {
    throw new Error(problem, { cause })
  }
}

const engineLabel = (engine: string) =>
  ({ edge: 'Giọng Edge', omnivoice: 'Giọng GPU' })[engine] ?? 'Giọng CPU'

function explain(error: unknown): string {
  return (error as NodeJS.ErrnoException | null)?.code === 'ENOSPC' ? DISK_FULL : errorText(error)
}

/** Gives a finished video its name, after a look at it. */
async function publish(partPath: string, outputPath: string, folder: string): Promise<void> {
  const size = await stat(partPath).then(
    (file) => file.size,
    () => 0,
  )
  if (size < SMALLEST_VIDEO_BYTES) throw new Error(DAMAGED)
  await renameWithRetry(partPath, outputPath).catch((error) => {
    throw explainWriteError(error, 'video', folder)
  })
}

/** The length of a finished video as its file says. */
async function lengthOf(path: string, expectedSec: number): Promise<number> {
  const measuredSec = await probeMediaFile(path).then(
    ({ duration }) => duration,
    () => 0,
  )
  return roundToDecimals(measuredSec > 0 ? measuredSec : expectedSec, 2)
}

/** Writes the subtitles beside the video; a video without them is still a video. */
async function writeSidecar(videoPath: string, srtContent: string): Promise<string | undefined> {
  const path = videoPath.replace(/\.mp4$/i, '.srt')
  return writeFileAtomic(path, srtContent).then(
    () => path,
    () => undefined,
  )
}

/** From the request to the finished file. */
async function makeVideo(task: ExportTask, folder: string, outputPath: string): Promise<StudioExportResult> {
  const { jobId, settings, workDir, options } = task
  if (!hasAnythingToShow(settings, existsSync)) throw new Error(NOTHING_TO_SHOW)
  const activeEncoder = engineLabel(settings.speech.ttsEngine)
  task.onProgress?.({ itemId: jobId, status: 'processing', progress: 4, activeEncoder })

  const voiced = await voiceScenes(task)
  const subtitles = await prepareSubtitleAssetsForRender({
    ...settings,
    scenes: voiced,
    tempWorkDir: workDir,
  })
  const pictures = await prepareSceneInputs(task, voiced)
  const partPath = outputPath.replace(/\.mp4$/, '.part.mp4')
  try {
    const { durationSec, encoderUsed } = await encode(task, {
      ...settings,
      ...pictures,
      jobId,
      workDir,
      outputPath: partPath,
      assSubtitlePath: subtitles.assSubtitlePath,
      assFontsDir: subtitles.assFontsDir,
      ffmpegThreads: options.ffmpegThreads,
    })
    await publish(partPath, outputPath, folder)

    const wantsSidecar = settings.subtitleConfig.exportSrtSidecar && subtitles.srtContent !== ''
    const srtOutputPath = wantsSidecar ? await writeSidecar(outputPath, subtitles.srtContent) : undefined
    const result = { ok: true, outputPath, durationSec: await lengthOf(outputPath, durationSec), encoderUsed }
    return srtOutputPath ? { ...result, srtOutputPath } : result
  } finally {
    await rm(partPath, { force: true })
  }
}

/** Keeps the computer awake until the answer is called. */
function keepAwake(state: RenderState): () => void {
  try {
    const blocker = state.getPowerSaveBlocker()
    const id = blocker?.start('prevent-app-suspension')
    return () => id !== undefined && blocker?.stop(id)
  } catch {
    // A computer that falls asleep only delays the video.
    return () => {}
  }
}

export function createProjectExport(state: RenderState, services: ExportServices) {
  /**
   * Turns a project into an MP4. Rejects only when there is no folder to write to; any other failure is an
   * answer, and leaves nothing behind.
   */
  return async function exportStudioProject(
    request: StudioExportRequest,
    onProgress?: ProgressListener,
    options: ExportRunOptions = {},
  ): Promise<StudioExportResult> {
    if (!options.isBatchChild) state.cancelRequested = false
    const jobId = String(request.jobId || `export_${Date.now()}_${randomLetters(4)}`)
    return state.runExport(jobId, async (signal) => {
      const isStopped = () => signal.aborted || options.isCancelled?.() === true
      const wishedFolder = sanitizeLocalMediaPath(request.outputDir) ?? standardOutputDir()
      const folder = await makeFolder(wishedFolder, NO_OUTPUT_FOLDER)
      const outputPath = state.reserveUniqueMp4Path(folder, request.projectTitle)
      const workDir = join(tmpdir(), `lumetra_export_${safeFileId(jobId)}_${Date.now()}_${randomLetters(3)}`)
      let letSleep = () => {}
      try {
        await makeFolder(workDir, NO_WORK_FOLDER)
        if (!options.isBatchChild) letSleep = keepAwake(state)
      } catch (error) {
        state.releaseReservedMp4Path(outputPath)
        throw error
      }
      try {
        const settings = prepareRequest(request)
        const task: ExportTask = {
          ...{ jobId, request, settings, options, services, workDir, onProgress, signal, isStopped },
        }
        const result = await makeVideo(task, folder, outputPath)
        onProgress?.({
          ...{ itemId: jobId, status: 'done', progress: 100, outputPath },
          activeEncoder: result.encoderUsed,
        })
        return result
      } catch (error) {
        // Whatever a stopped export was doing fails in its own way.
        const errorMessage = isStopped() ? CANCELLED : explain(error)
        const status = isStopped() ? 'cancelled' : 'error'
        onProgress?.({ itemId: jobId, status, progress: 0, errorMessage })
        return { ok: false, errorMessage }
      } finally {
        letSleep()
        state.releaseReservedMp4Path(outputPath)
        await rm(workDir, { recursive: true, force: true, maxRetries: 5 }).catch(() => {})
      }
    })
  }
}
