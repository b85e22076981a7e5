import { isFolded, type StageTarget, useLumetraStore } from '../store/index.ts'

/** Whether the stage takes clicks; while a tool draws on it, everything on it lets the mouse through. */
export const useStageClicks = (): boolean => useLumetraStore((studio) => studio.stageToolMode === 'preview')

/**
 * Selects what is pressed and may be dragged from there. In a narrow window the inspector would take the place of the
 * list and push the stage away from under the mouse, so there only the click selects.
 */
export function pressStageTarget(target: StageTarget): void {
  const studio = useLumetraStore.getState()
  if (!studio.windowFit.isNarrow || !isFolded(studio, 'inspector')) studio.selectStageTarget(target)
}
