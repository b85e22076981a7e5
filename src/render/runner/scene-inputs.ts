import { existsSync } from 'node:fs'
import { join } from 'node:path'
import { BACKDROP_PICTURE, type Scene } from '../../shared/index.ts'
import { WorkFiles } from '../compiler/work-files.ts'
import type { SceneRenderInput } from '../job.ts'
import { createOverlayDrawer, findHeadlineEnd } from '../overlay/draw-overlay.ts'
import type { OverlayRequest } from '../overlay/drawing-context.ts'
import { writeDataUrlPngsToDir } from '../overlay/picture-files.ts'
import { runTogether, untilStopped } from './cancelling.ts'
import { DamageCheck } from './damage-check.ts'
import type { ExportTask } from './export-task.ts'
import { takePageBackdrop } from './page-backdrop.ts'
import { measureMusic, measureOverlay, measureScene } from './scene-media.ts'

/** The overlay picture of each scene: the page's own, else one that is drawn here. */
async function overlayPictures(
  task: ExportTask,
  scenes: Scene[],
  settings: Omit<OverlayRequest, 'scene'>,
): Promise<string[]> {
  const { jobId, workDir } = task
  const fromPage = writeDataUrlPngsToDir(task.request.overlayPngs, workDir)
  const backdrop = fromPage.get(BACKDROP_PICTURE)
  if (backdrop) await takePageBackdrop(task, backdrop)
  // Nothing may still be drawing in the folder when the export ends.
  return runTogether(task.signal, (signal) => {
    const generateHeadlessSceneOverlayPng = createOverlayDrawer({ jobId, workDir, signal })
    return scenes.map(async (scene, index) => {
      const picture = fromPage.get(scene.id)
      if (picture && existsSync(picture)) return picture
      return generateHeadlessSceneOverlayPng({ ...settings, scene }, join(workDir, `drawn_${index}.png`))
    })
  })
}

/** How far down the headline of each scene reaches: where the page drew it, else where it will be drawn here. */
export function findHeadlineEnds({ request, settings }: ExportTask, scenes: readonly Scene[]) {
  const fromPage = new Map(request.overlayPngs?.map(({ sceneId, headlineEnd }) => [sceneId, headlineEnd]))
  const endOf = (scene: Scene) => fromPage.get(scene.id) ?? findHeadlineEnd({ ...settings, scene })
  return new Map(scenes.map((scene) => [scene.id, endOf(scene)]))
}

/** What a film is made of: each scene with its overlay picture and the facts of its media, the overlay settings and
 * the music. */
export async function prepareSceneInputs(task: ExportTask, scenes: Scene[]) {
  const { jobId, workDir, signal, settings } = task
  const check = new DamageCheck(workDir, new WorkFiles(jobId, workDir))
  const [measured, overlay, music] = await untilStopped(
    Promise.all([
      Promise.all(scenes.map((scene) => measureScene(scene, check))),
      measureOverlay(settings.customOverlay, check),
      measureMusic(settings, check),
    ]),
    signal,
  )
  const pictures = await overlayPictures(task, scenes, { ...settings, ...overlay })
  const inputs: SceneRenderInput[] = measured.map((input, index) => ({
    ...input,
    overlayPngPath: pictures[index]!,
  }))
  return { ...overlay, ...music, scenes: inputs }
}
