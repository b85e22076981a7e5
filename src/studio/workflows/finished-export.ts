import { type StudioState, useLumetraStore } from '../store/index.ts'

type Origin = Pick<StudioState, 'inputSourceMode' | 'activeQueueJobId'>

/**
 * Keeps the files of a finished export with the project that they were made from, on screen or not. The user may
 * have opened another one meanwhile, whose own export would otherwise seem to be this one.
 */
export function fileFinishedExport(
  { inputSourceMode, activeQueueJobId }: Origin,
  lastExportPath: string,
  lastSrtPath = '',
): void {
  const paths = { lastExportPath, lastSrtPath }
  // No step of the user's: undo must not take back that a file was made.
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
      ...(activeQueueJobId && {
        queue: studio.queue.map((job) =>
          job.id === activeQueueJobId
            ? { ...job, outputPath: lastExportPath, srtOutputPath: lastSrtPath || undefined }
            : job,
        ),
      }),
    }
  })
}
