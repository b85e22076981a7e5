import { useLumetraStore } from '../store/index.ts'

/** Remembers which project is on screen; the answer tells later whether it still is. */
export function rememberPlace(): () => boolean {
  const { activeQueueJobId, inputSourceMode } = useLumetraStore.getState()
  return () => {
    const now = useLumetraStore.getState()
    // Without an open job in either workspace only the mode tells two projects apart.
    return now.activeQueueJobId === activeQueueJobId && now.inputSourceMode === inputSourceMode
  }
}
