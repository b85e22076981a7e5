import { Link } from 'lucide-react'
import { memo } from 'react'
import { usePageAddress } from '../../store/index.ts'
import { Icon, Thumbnail } from '../../ui/index.ts'

/** The small square picture of a queue item with its number. */
export const JobThumbnail = memo(function JobThumbnail({
  address,
  isVideo,
  position,
}: {
  address: string | null
  isVideo: boolean
  position: number
}) {
  const shown = usePageAddress(address ?? '')
  return (
    <Thumbnail address={shown || null} isVideo={isVideo}>
      {!address && <Icon icon={Link} className="job-link" />}
      <span className="thumb-tag">#{String(position).padStart(2, '0')}</span>
    </Thumbnail>
  )
})
