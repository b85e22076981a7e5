import { Zap } from 'lucide-react'
import { useLumetraStore, useUiLang } from '../../store/index.ts'
import { classes, Icon, Select } from '../../ui/index.ts'
import { describeWorkers } from './workers.ts'

/** How many films of a list are made at once. */
export function WorkersRow() {
  const { t } = useUiLang()
  const hardware = useLumetraStore((studio) => studio.hardware)
  const batchConcurrency = useLumetraStore((studio) => studio.batchConcurrency)
  const geminiModel = useLumetraStore((studio) => studio.geminiModel)
  const totalKeys = useLumetraStore((studio) => studio.credentialStatus.totalKeys)
  const isRunning = useLumetraStore((studio) => studio.isRendering || studio.isBatchRunning)
  const { setBatchConcurrency } = useLumetraStore.getState()
  const workers = describeWorkers({ hardware, batchConcurrency, geminiModel, totalKeys })
  const { active, automatic, encoderLabel, aiTag } = workers
  const tone = workers.hasCard ? 'is-ok' : 'is-warn'
  const named = (count: number) => t(`${count} luồng`, `${count} workers`)
  const automaticWords = (count: number) => t(`Tự động (×${count})`, `Auto (×${count})`)
  return (
    <div className="line">
      <Icon icon={Zap} className={tone} />
      <span
        className="field-label"
        title={t(
          `Chi tiết phần cứng: ${encoderLabel} ×${active} luồng render song song · ${aiTag}`,
          `Hardware: ${encoderLabel} ×${active} parallel render workers · ${aiTag}`,
        )}
      >
        {t('Số luồng:', 'Threads:')}
      </span>
      <span className={classes('num', tone)}>
        {batchConcurrency >= 1 ? named(active) : automaticWords(active)}
      </span>
      <Select
        size="sm"
        className="push export-choice"
        aria-label={t('Số luồng', 'Threads')}
        title={t(
          'Số video xuất song song cùng lúc (Tự động sẽ tự điều chỉnh theo cấu hình máy)',
          'Number of parallel render workers (Auto scales to your PC specs)',
        )}
        value={batchConcurrency}
        disabled={isRunning}
        onChange={(event) => setBatchConcurrency(Number(event.target.value) || 0)}
      >
        <option value={0}>{automaticWords(automatic)}</option>
        {Array.from({ length: workers.most }, (_, place) => place + 1).map((count) => (
          <option key={count} value={count}>
            {named(count)}
          </option>
        ))}
      </Select>
    </div>
  )
}
