import { Clapperboard, X } from 'lucide-react'
import type { InputSourceMode } from '../../../shared/index.ts'
import { useLumetraStore, useUiLang } from '../../store/index.ts'
import { Button, classes, Icon } from '../../ui/index.ts'

const MODE_LABELS = {
  video: ['Chế độ Video', 'Video Mode'],
  article: ['Chế độ Bài Báo', 'Article Mode'],
} as const

/** Opens and closes the demo film of an input mode. */
export function StageDemoToggleButton({ mode }: { mode: InputSourceMode }) {
  const { t } = useUiLang()
  const isOpen = useLumetraStore((studio) => studio.demoVideoOpen)
  const hasFilm = useLumetraStore((studio) => Boolean(studio.demoVideoPaths[mode]))
  const facts = useLumetraStore((studio) => studio.demoVideoPaths.metadata?.[mode])
  const { toggleDemoVideo } = useLumetraStore.getState()
  const [modeVi, modeEn] = MODE_LABELS[mode]
  const film = [t(modeVi, modeEn), t(facts?.voiceLabelVi ?? '', facts?.voiceLabelEn ?? '')]
    .filter(Boolean)
    .join(' · ')
  const closedTitle = hasFilm
    ? t(`Xem video demo thành phẩm (${film})`, `Watch finished sample video (${film})`)
    : t('Bật xem video demo mẫu của chức năng hiện tại', 'Toggle sample demo video for current mode')
  return (
    <Button
      size="sm"
      kind={isOpen ? 'primary' : 'ghost'}
      className={classes('demo-toggle', isOpen && 'is-open')}
      aria-label={t('Video Demo', 'Demo Video')}
      aria-pressed={isOpen}
      title={
        isOpen
          ? t(`Đang phát Video Demo (${film}) — bấm để tắt`, `Playing Demo Video (${film}) — click to close`)
          : closedTitle
      }
      onClick={toggleDemoVideo}
    >
      {isOpen ? <span className="demo-dot" /> : <Icon icon={Clapperboard} />}{' '}
      <span className="bar-word">{t('Video Demo', 'Demo Video')}</span>
      {isOpen && <Icon icon={X} />}
    </Button>
  )
}
