import { ImagePlus, X } from 'lucide-react'
import type { ReactNode } from 'react'
import { useIsFileGone } from '../../platform/index.ts'
import { fileName, useUiLang } from '../../store/index.ts'
import { Button, Icon, IconButton, Note } from '../../ui/index.ts'

/** The picture of a logo: chosen, named and taken off. */
export function LogoFile({
  path,
  label,
  removeLabel,
  onPick,
  onRemove,
  children,
}: {
  path: string
  label: string
  removeLabel: string
  onPick: () => void
  onRemove: () => void
  /** Another way to come to a picture. */
  children?: ReactNode
}) {
  const { t } = useUiLang()
  const isGone = useIsFileGone(path)
  return (
    <>
      <div className="line">
        <Button size="sm" className="keep" onClick={onPick}>
          <Icon icon={ImagePlus} /> {label}
        </Button>
        <span className="hint cut grow" title={path || undefined}>
          {fileName(path) || t('Chưa chọn', 'None')}
        </span>
        {children}
        {path && (
          <IconButton size="sm" label={removeLabel} onClick={onRemove}>
            <Icon icon={X} />
          </IconButton>
        )}
      </div>
      {isGone && (
        <Note tone="warn">
          {t(
            'Không tìm thấy file này. Video sẽ không có logo này.',
            'File not found. The video will not have this logo.',
          )}
        </Note>
      )}
    </>
  )
}
