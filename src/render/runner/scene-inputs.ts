import { existsSync } from 'node:fs'
import { join } from 'node:path'
import type { Scene } from '../../shared/index.ts'
import type { SceneRenderInput } from '../job.ts'
import { createOverlayDrawer } from '../overlay/draw-overlay.ts'
import { writeDataUrlPngsToDir } from '../overlay/picture-files.ts'
import { untilStopped } from './cancelling.ts'
import type { ExportTask } from './export-task.ts'
import { measureScene } from './scene-media.ts'

/** The overlay picture of each scene: the page's own, else one that is drawn here. */
async function overlayPictures(task: ExportTask, scenes: Scene[]): Promise<string[]> {
  const { jobId, workDir, settings } = task
  const fromPage = writeDataUrlPngsToDir(task.request.overlayPngs, workDir)
  const failure = new AbortController()
  const signal = AbortSignal.any([task.signal, failure.signal])
  const generateHeadlessSceneOverlayPng = createOverlayDrawer({ jobId, workDir, signal })
  const pictures = scenes.map(async (scene, index) => {
    const picture = fromPage.get(scene.id)
    if (picture && existsSync(picture)) return picture
    return generateHeadlessSceneOverlayPng({ ...settings, scene }, join(workDir, `drawn_${index}.png`))
  })
  for (const picture of pictures) picture.catch((error) => failure.abort(error))
  // Nothing may still be drawing in the folder when the export ends.
  await Promise.allSettled(pictures)
  if (failure.signal.aborted) throw failure.signal.reason
  return Promise.all(pictures)
}

/** Each scene with its overlay picture and the facts of its media. */
export async function prepareSceneInputs(task: ExportTask, scenes: Scene[]): Promise<SceneRenderInput[]> {
  const measured = await untilStopped(Promise.all(scenes.map(measureScene)), task.signal)
  const pictures = await overlayPictures(task, scenes)
  return measured.map((input, index) => ({ ...input, overlayPngPath: pictures[index]! }))
}
