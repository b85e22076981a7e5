import { useLumetraStore, useUiLang } from '../store/index.ts'
import { Button, type ButtonProps } from '../ui/index.ts'
import { stopClipDownload } from '../workflows/index.ts'

/** A button that has a source read. While a video comes in by its link, it shows how much is there, and stops it. */
export function FetchButton({ busy, children, ...rest }: ButtonProps) {
  const { t } = useUiLang()
  const download = useLumetraStore((studio) => studio.clipDownload)
  if (!busy || !download)
    return (
      <Button busy={busy} {...rest}>
        {children}
      </Button>
    )
  const { loadedMb, totalMb, isStopped } = download
  const size = totalMb ? `${loadedMb}/${totalMb} MB` : `${loadedMb} MB`
  return (
    <Button {...rest} title={undefined} disabled={isStopped} onClick={stopClipDownload}>
      {t(`Dừng · ${size}`, `Stop · ${size}`)}
    </Button>
  )
}
