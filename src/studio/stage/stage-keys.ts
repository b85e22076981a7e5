import { useLumetraStore } from '../store/index.ts'
import { isShortcutBlocked } from '../ui/index.ts'
import { buildSceneMetrics, findActiveMetric } from './scene-times.ts'

/** How much a button or a key zooms the stage, in percent points. */
export const STAGE_ZOOM_STEP = 15

/** Whether a key belongs to a dialog, a field or the demo video, so that it means nothing to stage and timeline. */
export const isMonitorKeyBlocked = (event: KeyboardEvent): boolean =>
  useLumetraStore.getState().demoVideoOpen || isShortcutBlocked(event)

/** Shows the scene beside the present one; a film that plays goes on from there. */
function showNeighbour(distance: -1 | 1): void {
  const { scenes, selectedSceneId, isPlaying, selectScene, setPlayTimeSec } = useLumetraStore.getState()
  const metrics = buildSceneMetrics(scenes)
  const active = findActiveMetric(metrics, selectedSceneId)
  const next = active && (metrics[active.index + distance] ?? active)
  if (!next) return
  selectScene(next.scene.id)
  if (isPlaying && next !== active) setPlayTimeSec(next.startSec)
}

/** What a key does to the stage; none when it isn't one of its keys. */
function findAction(event: KeyboardEvent, centre: () => void): (() => void) | undefined {
  const { key, code, altKey } = event
  const isCommand = event.ctrlKey || event.metaKey
  const { togglePlayback, stepStageZoom, resetStageZoom } = useLumetraStore.getState()
  if (code === 'Space') return event.repeat ? () => {} : togglePlayback
  if (!altKey && (key === '+' || key === '=' || code === 'NumpadAdd' || (isCommand && code === 'Equal')))
    return () => stepStageZoom(STAGE_ZOOM_STEP)
  if (!altKey && (key === '-' || key === '_' || code === 'NumpadSubtract' || code === 'Minus'))
    return () => stepStageZoom(-STAGE_ZOOM_STEP)
  if (isCommand && (code === 'Digit0' || code === 'Numpad0'))
    return () => {
      resetStageZoom()
      centre()
    }
  if (altKey && key === 'ArrowLeft') return () => showNeighbour(-1)
  if (altKey && key === 'ArrowRight') return () => showNeighbour(1)
  return undefined
}

/**
 * Lets keys play the video, zoom the stage and show the scenes beside the present one, wherever the focus is outside of
 * fields and dialogs; gives its end. `centre` puts a stage that was moved back in its place.
 */
export function startStageKeys(centre: () => void): () => void {
  const onKeyDown = (event: KeyboardEvent) => {
    // A control may have used the Space already. The other keys arrive with the browser's own use of them held back.
    if (event.code === 'Space' && event.defaultPrevented) return
    const act = findAction(event, centre)
    if (!act || isMonitorKeyBlocked(event)) return
    // Otherwise the page scrolls, or the button that has the focus is pressed too.
    event.preventDefault()
    act()
  }
  window.addEventListener('keydown', onKeyDown)
  return () => window.removeEventListener('keydown', onKeyDown)
}
