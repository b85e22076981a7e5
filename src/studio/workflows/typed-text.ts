import { errorText, isVisual } from '../../shared/index.ts'
import { findOpenJob, useLumetraStore } from '../store/index.ts'
import { dropScript, fail, failToRead, readSource } from './director-run.ts'
import { findOldSubtitles } from './old-subtitles.ts'
import { Turns, whileRunning } from './running-work.ts'
import { Stopped, unlessStopped } from './stopping.ts'
import type { VoicingOptions } from './voicing.ts'

/**
 * Makes the text that she typed for a video its script, once its link is read. Where there is nothing to speak over, she is
 * told why, and her text stays where she typed it.
 */
export async function speakTypedText(
  projectId: string,
  { text, signal }: { text?: string; signal?: AbortSignal } = {},
): Promise<{ ok: boolean; message: string; warnings?: (string | undefined)[] }> {
  const speak = async () => {
    const { getProject } = useLumetraStore.getState()
    const { runOnProject } = useLumetraStore
    const start = getProject(projectId)
    if (!start) return dropScript()
    const spoken = text ?? start.scriptDraft ?? ''
    const harvest = await readSource(start, projectId, start.autoOcrOnHarvest, signal)
    const read = getProject(projectId)
    if (!read) return dropScript()
    if (harvest?.ok === false && !read.assets.some(isVisual))
      return failToRead(findOpenJob(read), harvest.errorMessage)
    runOnProject(projectId, 'applyManualVideoScript', { scriptText: spoken.trim() })
    // What she typed while the link was read is still to be used.
    if (read.scriptDraft === spoken) runOnProject(projectId, 'setScriptDraft', '')
    const ok = getProject(projectId)?.scenes !== read.scenes
    return { ok, message: '', warnings: [harvest?.errorMessage, harvest?.scanErrorMessage] }
  }
  try {
    return await whileRunning('writing', projectId, speak)
  } catch (error) {
    return error instanceof Stopped ? { ok: false, message: '' } : fail(errorText(error))
  }
}

const searches = new Turns()

/** Covers old subtitles in a project's clips that nobody has looked at yet; answers why some could not be read. */
export const coverOldSubtitles = (
  projectId: string,
  { signal, step }: Pick<VoicingOptions, 'signal' | 'step'>,
): Promise<string | undefined> =>
  searches.take(async () => {
    const project = useLumetraStore.getState().getProject(projectId)
    if (!project?.autoOcrOnHarvest) return undefined
    return (await findOldSubtitles(project.assets, projectId, signal, step)).trouble
  })

/** Waits for the search that a typed script has begun: a film that is made at once shows no old subtitles, either. */
export const untilSubtitlesAreCovered = (signal?: AbortSignal): Promise<void> =>
  unlessStopped(
    searches.take(async () => {}),
    signal,
  )
