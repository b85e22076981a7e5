import { mkdir } from 'node:fs/promises'
import { dirname } from 'node:path'
import { getFfmpegPath, runChild, shortRuns } from '../../host/index.ts'
import { type AspectRatioId, resolveStageDimensions } from '../../shared/index.ts'

const DRAWING_TIMEOUT_MS = 30_000

/** Draws the overlay of a scene for which the page sent none. So far it is empty. */
export async function generateHeadlessSceneOverlayPng(
  outputPath: string,
  aspectRatio: AspectRatioId,
  signal?: AbortSignal,
): Promise<string> {
  const { width, height } = resolveStageDimensions(aspectRatio)
  await mkdir(dirname(outputPath), { recursive: true })
  const canvas = ['-f', 'lavfi', '-i', `color=c=black@0.0:s=${width}x${height}:d=0.1,format=rgba`]
  const args = ['-hide_banner', '-v', 'error', '-y', ...canvas, '-frames:v', '1', outputPath]
  const { code, errorTail } = await shortRuns.run(() =>
    runChild(getFfmpegPath(), args, { timeoutMs: DRAWING_TIMEOUT_MS, signal }),
  )
  if (code === 0) return outputPath
  throw new Error(`Không vẽ được lớp chữ của cảnh (mã ${code}): ${errorTail.slice(-260)}`)
}
