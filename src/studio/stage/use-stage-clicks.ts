import { useLumetraStore } from '../store/index.ts'

/** Whether the stage takes clicks; while a tool draws on it, everything on it lets the mouse through. */
export const useStageClicks = (): boolean => useLumetraStore((studio) => studio.stageToolMode === 'preview')
