import { Pause, Play } from 'lucide-react'
import { memo } from 'react'
import { useLumetraStore, useUiLang } from '../store/index.ts'
import { classes, Icon } from '../ui/index.ts'
import { useStageClicks } from './use-stage-clicks.ts'

/** The round button in the middle of the stage; while the video plays it hides until the mouse comes. */
export const PlayButton = memo(function PlayButton() {
  const { t } = useUiLang()
  const isPlaying = useLumetraStore((studio) => studio.isPlaying)
  const takesClicks = useStageClicks()
  const togglePlayback = useLumetraStore((studio) => studio.togglePlayback)
  const isCovered = useLumetraStore((studio) => studio.demoVideoOpen)
  if (!takesClicks || isCovered) return null
  const label = isPlaying
    ? t('Tạm dừng xem trước (Space)', 'Pause preview (Space)')
    : t('Phát xem trước (Space)', 'Play preview (Space)')
  return (
    <button
      type="button"
      className={classes('stage-play', isPlaying && 'is-playing')}
      aria-label={label}
      title={label}
      onClick={(event) => {
        event.stopPropagation()
        togglePlayback()
      }}
    >
      <Icon icon={isPlaying ? Pause : Play} className="icon-solid" />
    </button>
  )
})
