import { Music } from 'lucide-react'
import {
  BGM_CATEGORY_EN,
  type BundledBgmTrack,
  clamp,
  formatTrackDurationShort,
} from '../../../shared/index.ts'
import { useLumetraStore, useUiLang } from '../../store/index.ts'
import { Badge, Checkbox, Icon, Note, Picker, Section, Slider, SliderValue } from '../../ui/index.ts'

const QUIETEST_DB = -30
const LOUDEST_DB = -8
/** What plays when music is switched on and none was ever chosen. */
const FIRST_TRACK = 'breaking-chase-pulse'

/** A music level as users know it. */
function volumePercent(db: number): number {
  return clamp(Math.round(((db - QUIETEST_DB) / (LOUDEST_DB - QUIETEST_DB)) * 100), 5, 100)
}

function switchMusic(isOn: boolean): void {
  const { bgmIds, customBgmPath, setBgmId, setBgmIds } = useLumetraStore.getState()
  if (!isOn) setBgmId('none')
  else if (customBgmPath) setBgmId('custom')
  else if (bgmIds.length) setBgmIds(bgmIds)
  else setBgmId(FIRST_TRACK)
}

function Track() {
  const { t } = useUiLang()
  const moodOf = ({ mood = '', category = '' }: BundledBgmTrack) =>
    t(mood, BGM_CATEGORY_EN.get(category)?.shortLabel ?? mood)
  const tracks = useLumetraStore((studio) => studio.bgms)
  const trackId = useLumetraStore((studio) => studio.bgmId)
  const { setBgmId } = useLumetraStore.getState()
  const chosen = tracks.find(({ id }) => id === trackId)
  return (
    <Picker
      label={t('Nhạc nền', 'Background music')}
      value={trackId}
      options={tracks.map((track) => ({
        value: track.id,
        text: [track.name ?? track.id, moodOf(track)].filter(Boolean).join(' · '),
        note: formatTrackDurationShort(track.durationSec ?? 0),
      }))}
      search={t(`Tìm trong ${tracks.length} bài...`, `Search ${tracks.length} tracks...`)}
      nothing={t('Không tìm thấy bài nhạc nào khớp.', 'No matching tracks.')}
      onChange={setBgmId}
    >
      <span className="cut">{chosen?.name ?? t('Chọn nhạc nền...', 'Pick music...')}</span>
      {chosen && <span className="hint cut">{moodOf(chosen)}</span>}
    </Picker>
  )
}

function Volume() {
  const { t } = useUiLang()
  const db = useLumetraStore((studio) => studio.bgmVolumeDb)
  const { setBgmVolumeDb } = useLumetraStore.getState()
  const label = t('Âm lượng nhạc nền:', 'Music volume:')
  return (
    <div className="line">
      <span className="field-label">{label}</span>
      <Slider label={label} min={QUIETEST_DB} max={LOUDEST_DB} value={db} onChange={setBgmVolumeDb} />
      <SliderValue>{volumePercent(db)}%</SliderValue>
    </div>
  )
}

/** Whether music lies under the narration, which, and how loud. */
export function SharedBgmCard({ ruleHint }: { ruleHint?: string }) {
  const { t } = useUiLang()
  const isOn = useLumetraStore((studio) => studio.bgmId !== 'none')
  const count = useLumetraStore((studio) => studio.bgms.length)
  return (
    <Section className="stack">
      <div className="line">
        <Checkbox
          className="music-switch"
          aria-label={t('Bật hoặc tắt nhạc nền', 'Enable or disable background music')}
          checked={isOn}
          onChange={switchMusic}
        >
          <span className="card-title">
            <Icon icon={Music} /> {t('Nhạc Nền (BGM)', 'Background Music')}
          </span>
        </Checkbox>
        {count > 0 && <Badge>{t(`${count} bài`, `${count}`)}</Badge>}
        {!isOn && <span className="hint push">{t('Đang tắt', 'Off')}</span>}
      </div>
      {isOn && ruleHint && <Note>{ruleHint}</Note>}
      {isOn && <Track />}
      {isOn && <Volume />}
    </Section>
  )
}
