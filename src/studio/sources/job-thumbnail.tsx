import { Link } from 'lucide-react'
import { memo, useRef, useState } from 'react'
import { toPageAddress } from '../platform/index.ts'
import { Icon, useIsVisible } from '../ui/index.ts'

/** The small square picture of a queue item with its number; a picture that cannot be loaded stays black. */
export const JobThumbnail = memo(function JobThumbnail({
  address,
  isVideo,
  position,
}: {
  address: string | null
  isVideo: boolean
  position: number
}) {
  const box = useRef<HTMLDivElement>(null)
  const isVisible = useIsVisible(box)
  const [failed, setFailed] = useState('')
  const source = address && address !== failed ? toPageAddress(address) : null
  const onError = () => setFailed(address ?? '')
  return (
    <div className="thumb" ref={box}>
      {!address && <Icon icon={Link} className="job-link" />}
      {source && isVideo && isVisible && (
        // The time makes the browser draw a frame, which the metadata alone would not.
        <video src={`${source}#t=0.1`} muted preload="metadata" onError={onError} />
      )}
      {source && !isVideo && <img src={source} alt="" loading="lazy" draggable={false} onError={onError} />}
      <span className="thumb-tag">#{String(position).padStart(2, '0')}</span>
    </div>
  )
})
