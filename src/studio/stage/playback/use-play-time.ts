import { useLayoutEffect } from 'react'
import { useLumetraStore } from '../../store/index.ts'

/**
 * Shows the play time by `show`, now and at every change, without drawing the component anew: it changes with
 * every frame. `show` must be the same function until what it shows changes.
 */
export function usePlayTime(show: (playTimeSec: number) => void): void {
  useLayoutEffect(() => {
    show(useLumetraStore.getState().playTimeSec)
    return useLumetraStore.subscribe(({ playTimeSec }, before) => {
      if (playTimeSec !== before.playTimeSec) show(playTimeSec)
    })
  }, [show])
}
