/*
 * Shows one button that starts the export of the list or, while that runs, stops it. Both forms
 * call the same workflow function, which decides by itself what to do.
 */
import { Play, Square } from 'lucide-react'
import { useLumetraStore, useUiLang } from '../../store/index.ts'
import { Button, Icon } from '../../ui/index.ts'
import { countRunnableJobs, isWorking, runOrStopStudioBatch } from '../../workflows/index.ts'

/** Makes the films of all ticked items of the list; while that runs, stops it. */
export function ExportAllButton() {
  const { t } = useUiLang()
  const isRunning = useLumetraStore((studio) => studio.isBatchRunning)
  // This matters only to the start button: the stop button is returned earlier and is never
  // disabled.
  const isBusy = useLumetraStore((studio) => isWorking(studio) || studio.isRendering)
  const count = useLumetraStore(countRunnableJobs)
  // The return must stay below the store hooks, because React needs the same hooks on every
  // drawing.
  if (isRunning)
    return (
      <Button kind="danger" size="lg" wide onClick={() => runOrStopStudioBatch()}>
        <Icon icon={Square} solid /> {t('DỪNG XUẤT TẤT CẢ', 'STOP EXPORT ALL')}
      </Button>
    )
  return (
    <Button
      size="lg"
      wide
      className="num"
      disabled={isBusy || count === 0}
      onClick={() => runOrStopStudioBatch()}
    >
      <Icon icon={Play} />{' '}
      {count > 0 ? t(`Xuất tất cả (${count})`, `Export All (${count})`) : t('Xuất tất cả', 'Export All')}
    </Button>
  )
}
