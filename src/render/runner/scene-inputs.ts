import { existsSync } from 'node:fs'
import { join } from 'node:path'
import type { Scene } from '../../shared/index.ts'
import type { SceneRenderInput } from '../job.ts'
import { generateHeadlessSceneOverlayPng } from '../overlay/draw-overlay.ts'
import { writeDataUrlPngsToDir } from '../overlay/picture-files.ts'
import { untilStopped } from './cancelling.ts'
import type { ExportTask } from './export-task.ts'
import { measureScene } from './scene-media.ts'

/** Each scene with its overlay picture and the facts of its media. */
export async function prepareSceneInputs(task: ExportTask, scenes: Scene[]): Promise<SceneRenderInput[]> {
  const { settings, workDir, signal } = task
  const pictures = writeDataUrlPngsToDir(task.request.overlayPngs, workDir)
  const measured = await untilStopped(Promise.all(scenes.map(measureScene)), signal)

  const inputs: SceneRenderInput[] = []
  for (const [index, input] of measured.entries()) {
    const picture = pictures.get(input.scene.id)
    const overlayPngPath =
      picture && existsSync(picture)
        ? picture
        : await generateHeadlessSceneOverlayPng(
            join(workDir, `drawn_${index}.png`),
            settings.aspectRatio,
            signal,
          )
    inputs.push({ ...input, overlayPngPath })
  }
  return inputs
}
