import { type ReactNode, useRef, useState } from 'react'
import { useIsVisible } from './use-is-visible.ts'

export type ThumbnailProps = {
  /** Where the page loads the picture or clip from; null for none. */
  address: string | null
  isVideo?: boolean
  /** A mark over the picture, in a `thumb-tag`. */
  children?: ReactNode
}

/** A small picture of a medium. One that cannot be loaded stays black, and only a visible one loads its clip. */
export function Thumbnail({ address, isVideo = false, children }: ThumbnailProps) {
  const box = useRef<HTMLDivElement>(null)
  const isVisible = useIsVisible(box)
  const [failed, setFailed] = useState<string | null>(null)
  const source = address === failed ? null : address
  const onError = () => setFailed(address)
  return (
    <div className="thumb" ref={box}>
      {source && isVideo && isVisible && (
        // The time makes the browser draw a frame, which the metadata alone would not.
        <video src={`${source}#t=0.1`} muted preload="metadata" onError={onError} />
      )}
      {source && !isVideo && <img src={source} alt="" loading="lazy" draggable={false} onError={onError} />}
      {children}
    </div>
  )
}
