import { Minus, Plus } from 'lucide-react'
import { useLumetraStore, useUiLang } from '../../store/index.ts'
import { Icon, IconButton, Segments, Slider, SliderValue } from '../../ui/index.ts'
import { bgmVolumePercent, LOUDEST_DB, QUIETEST_DB } from './music-choice.ts'

const PRESETS = [
  { db: -24, vi: 'Nhỏ', en: 'Low' },
  { db: -18, vi: 'Vừa', en: 'Med' },
  { db: -12, vi: 'To', en: 'High' },
] as const
/** A level as near as this to a preset counts as it. */
const NEAR_DB = 2
const STEP_DB = 2

/** How loud the music lies under the narration. */
export function MusicVolume() {
  const { t } = useUiLang()
  const db = useLumetraStore((studio) => studio.bgmVolumeDb)
  const { setBgmVolumeDb } = useLumetraStore.getState()
  const label = t('Âm lượng nhạc nền:', 'Music volume:')
  const preset = PRESETS.find((one) => Math.abs(db - one.db) <= NEAR_DB)
  return (
    <>
      <div className="line">
        <span className="field-label">{label}</span>
        <Segments
          label={label}
          className="push"
          value={preset?.db ?? null}
          choices={PRESETS.map((one) => ({ value: one.db, label: t(one.vi, one.en) }))}
          onChange={setBgmVolumeDb}
        />
        <SliderValue>{bgmVolumePercent(db)}%</SliderValue>
      </div>
      <div className="line">
        <IconButton
          size="sm"
          label={t('Nhỏ hơn', 'Quieter')}
          repeats
          onClick={() => setBgmVolumeDb(Math.max(QUIETEST_DB, db - STEP_DB))}
        >
          <Icon icon={Minus} />
        </IconButton>
        <Slider label={label} min={QUIETEST_DB} max={LOUDEST_DB} value={db} onChange={setBgmVolumeDb} />
        <IconButton
          size="sm"
          label={t('To hơn', 'Louder')}
          repeats
          onClick={() => setBgmVolumeDb(Math.min(LOUDEST_DB, db + STEP_DB))}
        >
          <Icon icon={Plus} />
        </IconButton>
      </div>
    </>
  )
}
