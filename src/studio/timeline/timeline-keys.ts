import { useLumetraStore } from '../store/index.ts'
import { isShortcutBlocked } from '../ui/index.ts'

/** Lets Delete remove the selected scene; the last one stays. Gives its end. */
export function startTimelineKeys(): () => void {
  const onKeyDown = (event: KeyboardEvent) => {
    const hasModifier = event.ctrlKey || event.metaKey || event.altKey || event.shiftKey
    if (event.code !== 'Delete' || hasModifier || isShortcutBlocked(event)) return
    const { scenes, selectedSceneId, stageToolMode, removeScene } = useLumetraStore.getState()
    if (stageToolMode !== 'preview' || scenes.length < 2 || !selectedSceneId) return
    event.preventDefault()
    removeScene(selectedSceneId)
  }
  window.addEventListener('keydown', onKeyDown)
  return () => window.removeEventListener('keydown', onKeyDown)
}
