import { FolderOpen, Music, Shuffle } from 'lucide-react'
import { useEffect, useMemo, useState } from 'react'
import { useIsFileGone } from '../../platform/index.ts'
import { useLumetraStore, useUiLang } from '../../store/index.ts'
import { Badge, Button, Checkbox, Icon, IconButton, Note, Section } from '../../ui/index.ts'
import '../sound.css'
import { ChosenMusic } from './chosen-music.tsx'
import { auditionBgm, stopBgmPreview } from './music-audition.ts'
import {
  FIRST_TRACK,
  filterBgms,
  isCustomBgmActive,
  pickRandomTrack,
  selectedBgmIds,
  switchMusic,
} from './music-choice.ts'
import { MusicVolume } from './music-volume.tsx'
import { pickCustomBgmFile } from './own-file.ts'
import { TrackDrawer, type TrackFilter } from './track-drawer.tsx'

/** The last track that played while the card is on the screen. */
function useLastTrack(bgmId: string): string {
  const [last, setLast] = useState(FIRST_TRACK)
  useEffect(() => {
    if (bgmId !== 'none' && bgmId !== 'custom') setLast(bgmId)
  }, [bgmId])
  return last
}

/** Which music lies under the narration, and how loud. */
export function SharedBgmCard({ ruleHint }: { ruleHint?: string }) {
  const { t } = useUiLang()
  const bgmId = useLumetraStore((studio) => studio.bgmId)
  const bgmIds = useLumetraStore((studio) => studio.bgmIds)
  const customBgmPath = useLumetraStore((studio) => studio.customBgmPath)
  const bgms = useLumetraStore((studio) => studio.bgms)
  const [isOpen, setOpen] = useState(false)
  const [filter, setFilter] = useState<TrackFilter>({ shelf: 'all', typed: '' })
  const lastTrack = useLastTrack(bgmId)
  const tracks = useMemo(() => filterBgms(bgms, filter.shelf, filter.typed), [bgms, filter])
  useEffect(() => stopBgmPreview, [])

  const music = { bgmId, bgmIds, customBgmPath }
  const isOn = bgmId !== 'none'
  const selected = selectedBgmIds(music)
  const ownFile = isCustomBgmActive(music) ? customBgmPath : ''
  const isGone = useIsFileGone(ownFile)

  const playAnyTrack = () => {
    const track = pickRandomTrack(tracks.length ? tracks : bgms)
    if (track) void auditionBgm(track.id)
  }
  return (
    <Section className="stack">
      <div className="line">
        <Checkbox
          className="music-switch"
          aria-label={t('Bật hoặc tắt nhạc nền', 'Enable or disable background music')}
          checked={isOn}
          onChange={(isWanted) => {
            if (!isWanted) {
              stopBgmPreview()
              setOpen(false)
            }
            switchMusic(isWanted, lastTrack)
          }}
        >
          <span className="card-title">
            <Icon icon={Music} /> {t('Nhạc Nền (BGM)', 'Background Music')}
          </span>
          {bgms.length > 0 && (
            <Badge>
              {selected.length > 1
                ? t(`Đã chọn ${selected.length}/${bgms.length}`, `${selected.length}/${bgms.length} picked`)
                : t(`${bgms.length} bài`, `${bgms.length}`)}
            </Badge>
          )}
        </Checkbox>
        {!isOn && <span className="hint push">{t('Đang tắt', 'Off')}</span>}
        {isOn && (
          <>
            <Button
              kind="ghost"
              size="sm"
              className="push"
              title={t('Chọn file nhạc riêng từ máy (MP3, WAV, M4A...)', 'Choose custom music file')}
              onClick={pickCustomBgmFile}
            >
              <Icon icon={FolderOpen} /> {t('Từ máy', 'Local')}
            </Button>
            <IconButton
              size="sm"
              label={t('Chọn ngẫu nhiên 1 bài nhạc và nghe thử ngay', 'Pick a random track and preview')}
              onClick={playAnyTrack}
            >
              <Icon icon={Shuffle} />
            </IconButton>
          </>
        )}
      </div>
      {isOn && (
        <>
          {ruleHint && <Note>{ruleHint}</Note>}
          <ChosenMusic {...{ ownFile, selected, isOpen }} onToggle={() => setOpen(!isOpen)} />
          {isGone && (
            <Note tone="warn">
              {t(
                'Không tìm thấy file này. Video sẽ không có nhạc nền.',
                'File not found. The video will have no music.',
              )}
            </Note>
          )}
          {isOpen && <TrackDrawer {...{ tracks, selected, filter }} onFilter={setFilter} />}
          <MusicVolume />
        </>
      )}
    </Section>
  )
}
