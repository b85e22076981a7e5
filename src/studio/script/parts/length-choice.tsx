import type { DURATION_PRESET_OPTIONS, TargetDurationPreset } from '../../../shared/index.ts'
import { useLumetraStore, useUiLang } from '../../store/index.ts'
import { NumberField, Segments } from '../../ui/index.ts'

/** How long the next script shall be; a length that was chosen elsewhere stays in force without a button. */
export function LengthChoice({ label, lengths }: { label: string; lengths: typeof DURATION_PRESET_OPTIONS }) {
  const { t } = useUiLang()
  const preset = useLumetraStore((studio) => studio.targetDurationPreset)
  const seconds = useLumetraStore((studio) => studio.customDurationSec)
  const { setTargetDurationPreset, setCustomDurationSec } = useLumetraStore.getState()
  return (
    <div className="line">
      <span className="hint">{label}</span>
      <Segments<TargetDurationPreset>
        label={label.replace(':', '')}
        value={preset}
        choices={lengths.map((length) => ({
          value: length.id,
          label: t(length.label, length.labelEn),
          title: t(length.hint, length.hintEn),
        }))}
        onChange={setTargetDurationPreset}
      />
      {preset === 'custom' && (
        <NumberField
          label={t('Số giây', 'Seconds')}
          live
          value={seconds}
          min={15}
          max={180}
          step={5}
          unit="s"
          readOther={() => 45}
          onCommit={setCustomDurationSec}
        />
      )}
    </div>
  )
}
