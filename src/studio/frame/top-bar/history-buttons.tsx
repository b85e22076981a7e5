/*
 * Lets the user step back and forth through the edits. Flags, counts and actions all come from the
 * store, so the buttons reflect any change of the history made elsewhere, such as by a shortcut.
 */
import { Redo2, Undo2 } from 'lucide-react'
import { isScreenExported, useLumetraStore, useUiLang } from '../../store/index.ts'
import { Button, Icon } from '../../ui/index.ts'

/** Undo and redo, with the number of steps that each can go. */
export function HistoryButtons() {
  const { t } = useUiLang()
  const canUndo = useLumetraStore((studio) => studio.canUndo)
  const canRedo = useLumetraStore((studio) => studio.canRedo)
  const undoCount = useLumetraStore((studio) => studio.undoCount)
  const redoCount = useLumetraStore((studio) => studio.redoCount)
  const undo = useLumetraStore((studio) => studio.undo)
  const redo = useLumetraStore((studio) => studio.redo)
  // The shared check is passed as the selector itself and receives the whole state. While it
  // holds, both buttons are disabled even if there are steps to go.
  const isBusy = useLumetraStore(isScreenExported)
  // Used as tooltip and accessible name alike, as the button shows no word of its own.
  const undoTitle = canUndo
    ? t(`Hoàn tác (Ctrl+Z) · ${undoCount} bước`, `Undo (Ctrl+Z) · ${undoCount} steps`)
    : t('Hoàn tác (Ctrl+Z) · Chưa có thao tác nào', 'Undo (Ctrl+Z) · Nothing to undo')
  const redoTitle = canRedo
    ? t(
        `Làm lại (Ctrl+Y / Ctrl+Shift+Z) · ${redoCount} bước`,
        `Redo (Ctrl+Y / Ctrl+Shift+Z) · ${redoCount} steps`,
      )
    : t('Làm lại (Ctrl+Y)', 'Redo (Ctrl+Y)')
  // With a count of 0 the expression after the icon is false and React draws nothing; with 4 it
  // draws the 4.
  return (
    // biome-ignore lint/a11y/useSemanticElements: a fieldset brings looks of its own
    <div
      className="topbar-history"
      role="group"
      aria-label={t('Lịch sử chỉnh sửa (Hoàn tác / Làm lại)', 'Edit History (Undo / Redo)')}
    >
      <Button
        kind="ghost"
        className="num"
        disabled={!canUndo || isBusy}
        title={undoTitle}
        aria-label={undoTitle}
        repeats
        onClick={() => undo()}
      >
        <Icon icon={Undo2} /> {undoCount > 0 && undoCount}
      </Button>
      <Button
        kind="ghost"
        className="num"
        disabled={!canRedo || isBusy}
        title={redoTitle}
        aria-label={redoTitle}
        repeats
        onClick={() => redo()}
      >
        <Icon icon={Redo2} /> {redoCount > 0 && redoCount}
      </Button>
    </div>
  )
}
