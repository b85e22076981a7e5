import { Play, Square } from 'lucide-react'
import { useUiLang } from '../../store/index.ts'
import { Icon, IconButton, type IconButtonProps, Spinner } from '../../ui/index.ts'

type PlayButtonProps = Omit<IconButtonProps, 'children'> & {
  isPlaying: boolean
  /** The sound is still being fetched. */
  isLoading?: boolean
  /** What it does while nothing is heard; while it plays, it stops. */
  label: string
}

/** Plays a sample, and stops it with a second click. */
export function PlayButton({ isPlaying, isLoading = false, label, className, ...rest }: PlayButtonProps) {
  const { t } = useUiLang()
  return (
    <IconButton
      label={isPlaying ? t('Dừng nghe thử', 'Stop preview') : label}
      className={isPlaying ? `is-heard ${className ?? ''}` : className}
      aria-busy={isLoading || undefined}
      {...rest}
    >
      {isLoading ? <Spinner /> : <Icon icon={isPlaying ? Square : Play} solid />}
    </IconButton>
  )
}
