import { ChevronDown, ChevronRight, ListOrdered, Shuffle, X } from 'lucide-react'
import { BGM_CATEGORY_EN } from '../../../shared/index.ts'
import { fileName, useLumetraStore, useUiLang } from '../../store/index.ts'
import { Icon, IconButton, Segments } from '../../ui/index.ts'
import { PlayButton } from '../playing/play-button.tsx'
import { auditionBgm, OWN_FILE, stopBgmPreview, usePlayingTrack } from './music-audition.ts'

interface ChosenMusicProps {
  /** The user's own file, while it plays. */
  ownFile: string
  selected: readonly string[]
  isOpen: boolean
  onToggle: () => void
}

/** The two lines that say what plays. */
function useMusicWords(ownFile: string, selected: readonly string[]): [string, string] {
  const { t } = useUiLang()
  const track = useLumetraStore((studio) => studio.bgms.find(({ id }) => id === selected[0]))
  const isRandom = useLumetraStore((studio) => studio.bgmPlayMode === 'random')
  if (ownFile)
    return [
      `🎵 ${fileName(ownFile) || ownFile}`,
      t('Tệp nhạc từ máy · Bấm để đổi bài trong kho', 'Local file · Click to browse library'),
    ]
  if (selected.length > 1) {
    const order = isRandom ? t('Phát ngẫu nhiên', 'Random order') : t('Phát lần lượt', 'Sequential')
    return [
      t(`Đã chọn ${selected.length} bài nhạc nền`, `${selected.length} background tracks selected`),
      `${order} · ${track?.name ?? ''}`,
    ]
  }
  const mood =
    track?.mood && t(track.mood, BGM_CATEGORY_EN.get(track.category ?? '')?.shortLabel ?? track.mood)
  return [
    track?.name ?? t('Chọn nhạc nền...', 'Pick music...'),
    mood || t('Bấm để mở kho & tick chọn nhiều bài', 'Click to pick one or multiple tracks'),
  ]
}

/** What plays, and the door to the library. */
export function ChosenMusic({ ownFile, selected, isOpen, onToggle }: ChosenMusicProps) {
  const { t } = useUiLang()
  const target = ownFile ? OWN_FILE : (selected[0] ?? '')
  const isPlaying = usePlayingTrack() === target
  const playMode = useLumetraStore((studio) => (studio.bgmPlayMode === 'random' ? 'random' : 'sequential'))
  const { setBgmPlayMode, setCustomBgmPath } = useLumetraStore.getState()
  const [first, second] = useMusicWords(ownFile, selected)
  return (
    <>
      <div className="line">
        <PlayButton
          isPlaying={isPlaying}
          label={t('Nghe thử bài nhạc đang chọn', 'Preview active track')}
          onClick={() => auditionBgm(target)}
        />
        <button type="button" className="picker music-door" aria-expanded={isOpen} onClick={onToggle}>
          <span className="track-name">
            <span className="cut" title={first}>
              {first}
            </span>
            <span className="hint cut">{second}</span>
          </span>
          <Icon icon={isOpen ? ChevronDown : ChevronRight} className="push" />
        </button>
        {ownFile && (
          <IconButton
            label={t('Quay về kho nhạc có sẵn', 'Return to built-in library')}
            onClick={() => {
              stopBgmPreview()
              setCustomBgmPath('')
            }}
          >
            <Icon icon={X} />
          </IconButton>
        )}
      </div>
      {selected.length > 1 && (
        <div className="line">
          <span className="field-label">
            {t(`Phát ${selected.length} bài:`, `${selected.length} tracks:`)}
          </span>
          <Segments
            label={t('Thứ tự phát', 'Play order')}
            className="push"
            value={playMode}
            choices={[
              {
                value: 'sequential',
                label: (
                  <>
                    <Icon icon={ListOrdered} /> {t('Lần lượt', 'Sequential')}
                  </>
                ),
              },
              {
                value: 'random',
                label: (
                  <>
                    <Icon icon={Shuffle} /> {t('Ngẫu nhiên', 'Random')}
                  </>
                ),
              },
            ]}
            onChange={setBgmPlayMode}
          />
        </div>
      )}
    </>
  )
}
