import { isNarrated, type Scene } from '../../shared/index.ts'
import { untilStopped } from './cancelling.ts'
import type { ExportTask } from './export-task.ts'
import { CANCELLED } from './ffmpeg-run.ts'
import { assertTtsScenesSynthesized } from './speech-checks.ts'

/** The scenes with their narration; rejects when one of them would stay silent. */
export async function voiceScenes(task: ExportTask): Promise<Scene[]> {
  const { scenes, speech } = task.settings
  if (task.options.skipTts || !scenes.some(isNarrated)) return scenes
  const { synthesizeScenesBatch } = task.services
  const voiced = await untilStopped(
    synthesizeScenesBatch(scenes, speech, undefined, task.isStopped),
    task.signal,
  )
  if (task.isStopped()) throw new Error(CANCELLED)
  assertTtsScenesSynthesized(voiced.updatedScenes, voiced.results)
  return voiced.updatedScenes
}
