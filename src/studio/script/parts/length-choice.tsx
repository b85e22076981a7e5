import { useShallow } from 'zustand/react/shallow'
import type { DURATION_PRESET_OPTIONS, TargetDurationPreset } from '../../../shared/index.ts'
import { type StudioState, useLumetraStore, useUiLang } from '../../store/index.ts'
import { NumberField, Segments } from '../../ui/index.ts'

/** How long the next script shall be; a length that was chosen elsewhere stays in force without a button. */
export function LengthChoice({
  label,
  lengths,
  lengthOf = (studio) => studio,
}: {
  label: string
  lengths: typeof DURATION_PRESET_OPTIONS
  lengthOf?: (studio: StudioState) => Pick<StudioState, 'targetDurationPreset' | 'customDurationSec'>
}) {
  const { t } = useUiLang()
  const { preset, seconds } = useLumetraStore(
    useShallow((studio) => {
      const { targetDurationPreset, customDurationSec } = lengthOf(studio)
      return { preset: targetDurationPreset, seconds: customDurationSec }
    }),
  )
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
        onChange={(length) => setTargetDurationPreset(length, seconds)}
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
