import type { StudioExportResult } from '../../shared/index.ts'
import { type StudioState, useLumetraStore } from '../store/index.ts'

type Origin = Pick<StudioState, 'inputSourceMode' | 'activeQueueJobId'>

/** Marks a job as made, so that the list tells which of ten articles still wait; no undo takes that back. */
function finishJob(jobId: string, { outputPath, srtOutputPath = '', durationSec }: StudioExportResult): void {
  const { updateQueueJobProgress } = useLumetraStore.getState()
  updateQueueJobProgress({ jobId, status: 'done', progress: 100, durationSec, outputPath, srtOutputPath })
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
