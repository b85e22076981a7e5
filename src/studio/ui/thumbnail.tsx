import { type ReactNode, useRef, useState } from 'react'
import { useIsVisible } from './use-is-visible.ts'

export type ThumbnailProps = {
  /** Where the page loads the picture or clip from; null for none. */
  address: string | null
  isVideo?: boolean
  /** The moment of a clip at which it is shown. */
  fromSec?: number
  /** A mark over the picture, in a `thumb-tag`. */
  children?: ReactNode
}

/** A small picture of a medium. One that cannot be loaded stays black; what was never in view isn't loaded. */
export function Thumbnail({ address, isVideo = false, fromSec = 0, children }: ThumbnailProps) {
  const box = useRef<HTMLDivElement>(null)
  const isVisible = useIsVisible(box)
  const wasSeen = useRef(false)
  wasSeen.current ||= isVisible
  const [failed, setFailed] = useState<string | null>(null)
  const source = address === failed ? null : address
  const onError = () => setFailed(address)
  return (
    <div className="thumb" ref={box}>
      {source && isVideo && isVisible && (
        // The time makes the browser draw a frame, which the metadata alone would not.
        <video src={`${source}#t=${fromSec || 0.1}`} muted preload="metadata" onError={onError} />
      )}
      {source && !isVideo && wasSeen.current && (
        <img src={source} alt="" draggable={false} onError={onError} />
      )}
      {children}
    </div>
  )
}
