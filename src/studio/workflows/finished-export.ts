import type { QueueJob, StudioExportResult } from '../../shared/index.ts'
import { type StudioState, useLumetraStore } from '../store/index.ts'

type Origin = Pick<StudioState, 'inputSourceMode' | 'activeQueueJobId'>

/** Marks a job as made, so that the list tells which of ten articles still wait; no undo takes that back. */
function finishJob(jobId: string, result: StudioExportResult): void {
  const { language, updateQueueJobProgress } = useLumetraStore.getState()
  const { outputPath, srtOutputPath = '', durationSec = 0 } = result
  const { t } = createUiLang(language)
  const seconds = durationSec.toFixed(1)
  const progressMessage = t(`Đã xuất MP4 · ${seconds.replace('.', ',')} giây`, `MP4 exported · ${seconds} s`)
  updateQueueJobProgress({
    jobId,
    status: 'done',
    progress: 100,
    progressMessage,
    durationSec,
    outputPath,
    srtOutputPath,
  })
}

/**
 * Keeps the files of a finished export with the project that they were made from, on screen or not. The user may
 * have opened another one meanwhile, whose own export would otherwise seem to be this one.
 */
export function fileFinishedExport(
  { inputSourceMode, activeQueueJobId }: Origin,
  result: StudioExportResult,
): void {
  const paths = { lastExportPath: result.outputPath ?? '', lastSrtPath: result.srtOutputPath ?? '' }
  if (activeQueueJobId) finishJob(activeQueueJobId, result)
  useLumetraStore.setState((studio) => {
    const isOnScreen = studio.inputSourceMode === inputSourceMode
    const workspace = isOnScreen ? studio : studio.modeWorkspaces[inputSourceMode]
    const isOpen = workspace.activeQueueJobId === activeQueueJobId
    return {
      ...(isOpen && isOnScreen && paths),
      ...(isOpen &&
        !isOnScreen && {
          modeWorkspaces: { ...studio.modeWorkspaces, [inputSourceMode]: { ...workspace, ...paths } },
        }),
    }
  })
}
