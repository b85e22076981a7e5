import { Check } from 'lucide-react'
import type { ComponentProps } from 'react'
import { buildLocalMediaUrl, type MediaAsset } from '../../../shared/index.ts'
import { usePageAddress } from '../../store/index.ts'
import { classes, Icon, Thumbnail } from '../../ui/index.ts'

/** One picture of the bin, with the line that shows it. */
export function PictureTile({
  picture,
  number,
  line,
  isCurrent,
  ...rest
}: ComponentProps<'button'> & {
  picture: MediaAsset
  number?: number
  /** The first line that shows it, counted from 1; 0 when none does. */
  line: number
  isCurrent?: boolean
}) {
  const address = usePageAddress(buildLocalMediaUrl(picture.path))
  return (
    <button
      type="button"
      className={classes('picture-tile', isCurrent && 'is-current')}
      aria-label={picture.name}
      {...rest}
    >
      <Thumbnail address={address} isVideo={picture.kind === 'video'}>
        {number && <span className="thumb-tag">#{number}</span>}
        {isCurrent ? (
          <span className="picture-line">
            <Icon icon={Check} />
          </span>
        ) : (
          line > 0 && <span className="picture-line">C{line}</span>
        )}
      </Thumbnail>
    </button>
  )
}
