import { TriangleAlert } from 'lucide-react'
import { useRef, useState } from 'react'
import { buildLocalMediaUrl, type Scene } from '../../shared/index.ts'
import { usePageAddress } from '../store/index.ts'
import { Icon, useIsVisible } from '../ui/index.ts'
import { resolveMediumKind } from './scene-facts.ts'

/** The picture of a scene, or the opening frame of its clip; a clip is loaded only while it can be seen. */
export function SceneThumbnail({ scene }: { scene: Scene }) {
  const box = useRef<HTMLSpanElement>(null)
  const isVisible = useIsVisible(box)
  const [failedPath, setFailedPath] = useState<string>()
  const kind = scene.mediaPath === failedPath ? 'none' : resolveMediumKind(scene)
  const address = usePageAddress(buildLocalMediaUrl(scene.mediaPath))
  const onError = () => setFailedPath(scene.mediaPath)
  return (
    <span ref={box} className="scene-picture">
      {kind === 'none' && <Icon icon={TriangleAlert} className="is-warn" />}
      {kind === 'picture' && (
        <img src={address} alt="" loading="lazy" decoding="async" draggable={false} onError={onError} />
      )}
      {kind === 'video' && isVisible && (
        // The time makes the browser draw a frame, which the metadata alone would not.
        <video src={`${address}#t=${scene.inSec || 0.1}`} muted preload="metadata" onError={onError} />
      )}
    </span>
  )
}
