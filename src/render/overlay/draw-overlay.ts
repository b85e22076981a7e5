import { existsSync } from 'node:fs'
import { copyFile, mkdir } from 'node:fs/promises'
import { dirname } from 'node:path'
import { getFfmpegPath, runChild, shortRuns } from '../../host/index.ts'
import { WorkFiles } from '../compiler/work-files.ts'
import { unusableFfmpeg } from '../runner/ffmpeg-run.ts'
import { type OverlayRequest, readDrawingContext } from './drawing-context.ts'
import { overlayGraph } from './overlay-graph.ts'
import { overlaySteps } from './overlay-steps.ts'

const DRAWING_TIMEOUT_MS = 30_000
const COMPLAINT_CHARS = 260

/** Where the drawings of one export are made, and what ends them. */
export interface DrawingPlace {
  jobId: string
  workDir: string
  signal?: AbortSignal
}

/** How far down the headline of a scene would reach, as a share of the stage's height; 0 without one. */
export function findHeadlineEnd(request: OverlayRequest): number {
  const context = readDrawingContext(request)
  overlaySteps(context)
  return context.placed.headlineEnd / context.stage.height
}

export function createOverlayDrawer({ jobId, workDir, signal }: DrawingPlace) {
  const files = new WorkFiles(jobId, workDir)
  const drawn = new Map<string, Promise<string>>()

  async function draw(args: readonly string[], outputPath: string): Promise<string> {
    await mkdir(dirname(outputPath), { recursive: true })
    const result = await shortRuns.run(() =>
      runChild(getFfmpegPath(), [...args, outputPath], {
        cwd: workDir,
        timeoutMs: DRAWING_TIMEOUT_MS,
        signal,
        forceAfterMs: 0,
      }),
    )
    const { code, errorTail } = result
    if (code === 0 && existsSync(outputPath)) return outputPath
    const unusable = unusableFfmpeg(result)
    if (unusable) throw unusable
    const complaint = errorTail.slice(-COMPLAINT_CHARS)
    throw new Error(`Không vẽ được lớp chữ của cảnh (mã ${code ?? 'không rõ'}): ${complaint}`)
  }

  /** Draws the overlay of a scene for which the page sent none. Scenes that look the same are drawn once. */
  return async function generateHeadlessSceneOverlayPng(
    request: OverlayRequest,
    outputPath: string,
  ): Promise<string> {
    const context = readDrawingContext(request)
    const { inputs, filters } = overlayGraph(context, overlaySteps(context), files)
    const args = [
      ...['-hide_banner', '-v', 'error', '-y', '-filter_complex_threads', '1'],
      ...inputs.flat(),
      ...['-filter_complex', filters.join(';'), '-map', '[overlay]', '-frames:v', '1'],
    ]
    const key = args.join('\n')
    const twin = drawn.get(key)
    if (!twin) {
      const drawing = draw(args, outputPath)
      drawn.set(key, drawing)
      return drawing
    }
    await copyFile(await twin, outputPath)
    return outputPath
  }
}
