import { isScreenExported, useLumetraStore } from '../store/index.ts'
import { isShortcutBlocked } from '../ui/index.ts'

type PressedKey = Pick<KeyboardEvent, 'key' | 'code' | 'ctrlKey' | 'metaKey' | 'altKey' | 'shiftKey'>

/** Which step of the history a key asks for. */
export function readHistoryKey(press: PressedKey): 'undo' | 'redo' | null {
  if (!(press.ctrlKey || press.metaKey) || press.altKey) return null
  // The letter counts, wherever the keyboard has it; the key's place only where it types no Latin letter.
  const letter = /^[a-z]$/i.test(press.key)
    ? press.key.toLowerCase()
    : press.code.replace('Key', '').toLowerCase()
  if (letter === 'z') return press.shiftKey ? 'redo' : 'undo'
  return letter === 'y' && !press.shiftKey ? 'redo' : null
}

/** Undo and redo for the whole window, before any element sees the key; gives its end. */
export function startHistoryKeys(): () => void {
  const onKeyDown = (event: KeyboardEvent) => {
    const step = readHistoryKey(event)
    if (!step || isShortcutBlocked(event)) return
    event.preventDefault()
    const studio = useLumetraStore.getState()
    if (isScreenExported(studio)) return
    event.stopPropagation()
    if (step === 'undo' && studio.canUndo) studio.undo()
    if (step === 'redo' && studio.canRedo) studio.redo()
  }
  window.addEventListener('keydown', onKeyDown, true)
  return () => window.removeEventListener('keydown', onKeyDown, true)
}
