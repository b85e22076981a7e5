import { resolveJobWorkspaceMode } from '../../../shared/index.ts'
import { type StudioState, useLumetraStore, useUiLang } from '../../store/index.ts'
import { Checkbox } from '../../ui/index.ts'

/** The items of the list that wait for their films, as far as no run works on them. */
const findWaiting = ({ queue, inputSourceMode, isBatchRunning }: StudioState) =>
  queue.filter(
    (job) =>
      resolveJobWorkspaceMode(job) === inputSourceMode &&
      (isBatchRunning ? job.status === 'idle' || job.status === 'error' : job.status !== 'done'),
  )

/** Ticks and unticks all waiting items; it stays in view while the list scrolls. */
export function QueueSelection() {
  const { t } = useUiLang()
  const waiting = useLumetraStore((studio) => findWaiting(studio).length)
  const ticked = useLumetraStore(
    (studio) => findWaiting(studio).filter((job) => job.selectedForBatch !== false).length,
  )
  const isBatchRunning = useLumetraStore((studio) => studio.isBatchRunning)
  const { setAllQueueJobsBatchSelected } = useLumetraStore.getState()
  if (waiting === 0) return null
  return (
    <div className="line bar queue-selection">
      <Checkbox
        checked={ticked === waiting}
        some={ticked > 0 && ticked < waiting}
        disabled={isBatchRunning}
        onChange={setAllQueueJobsBatchSelected}
      >
        <span className="num">
          {t(`Chọn xuất (${ticked}/${waiting} bài chờ)`, `Selected (${ticked}/${waiting} pending)`)}
        </span>
      </Checkbox>
      {ticked < waiting && <span className="hint push">{t('Chế độ xuất lẻ', 'Selective mode')}</span>}
    </div>
  )
}
