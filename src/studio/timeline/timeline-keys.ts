import { isMonitorKeyBlocked } from '../stage/index.ts'
import { tell, useLumetraStore } from '../store/index.ts'
import { deleteActiveScene, splitAtPlayhead, trimEdgeToPlayhead } from './cutting.ts'

function deleteByKey(): void {
  if (useLumetraStore.getState().selectedStageTarget) {
    tell(
      'info',
      'Muốn xóa cả cảnh, hãy bấm vào thẻ cảnh rồi nhấn Delete.',
      'To delete the whole scene, click its card, then press Delete.',
    )
  } else deleteActiveScene()
}

/** A Mac's "delete" sends what is Backspace elsewhere. */
export const isDeleteKey = (code: string, { platform } = navigator) =>
  code === 'Delete' || (code === 'Backspace' && platform.startsWith('Mac'))

/** What a key does to the scenes; keys go by their place on the keyboard, whatever letter they type. */
function findAction(event: KeyboardEvent): (() => void) | undefined {
  const { code, shiftKey } = event
  const isCommand = event.ctrlKey || event.metaKey
  if (code === 'KeyB' && isCommand) return splitAtPlayhead
  if (isCommand || event.altKey) return undefined
  if (code === 'BracketLeft') return () => trimEdgeToPlayhead('in')
  if (code === 'BracketRight') return () => trimEdgeToPlayhead('out')
  if (shiftKey) return undefined
  if (code === 'KeyS') return splitAtPlayhead
  const { scenes, selectedSceneId, stageToolMode } = useLumetraStore.getState()
  const canDelete = stageToolMode === 'preview' && scenes.length > 1 && selectedSceneId
  return isDeleteKey(code) && canDelete ? deleteByKey : undefined
}

/** Lets keys cut the scenes: one press makes one cut, however long it lasts. Gives its end. */
export function startTimelineKeys(): () => void {
  const onKeyDown = (event: KeyboardEvent) => {
    const act = findAction(event)
    if (!act || isMonitorKeyBlocked(event)) return
    event.preventDefault()
    if (!event.repeat) act()
  }
  window.addEventListener('keydown', onKeyDown)
  return () => window.removeEventListener('keydown', onKeyDown)
}
