import { useLumetraStore } from '../store/index.ts'
import { isShortcutBlocked } from '../ui/index.ts'

/** Lets Space play and stop the video, wherever the focus is outside of fields and dialogs; gives its end. */
export function startStageKeys(): () => void {
  const onKeyDown = (event: KeyboardEvent) => {
    if (event.code !== 'Space' || event.defaultPrevented || isShortcutBlocked(event)) return
    // Otherwise the page scrolls, or the button that has the focus is pressed too.
    event.preventDefault()
    if (!event.repeat) useLumetraStore.getState().togglePlayback()
  }
  window.addEventListener('keydown', onKeyDown)
  return () => window.removeEventListener('keydown', onKeyDown)
}
