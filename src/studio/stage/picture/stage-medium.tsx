import { type CSSProperties, type ReactNode, useEffect, useRef, useState } from 'react'
import { buildLocalMediaUrl, type DelogoRect } from '../../../shared/index.ts'
import { toPageAddress } from '../../platform/index.ts'
import type { MotionPreview } from './motion-previews.ts'
import type { PictureFeed } from './picture-feed.ts'
import { type ClipTiming, SyncedVideo } from './synced-video.tsx'

/** A file of the project and the moments of it that the stage shows. */
export interface MediumSource {
  path: string
  isVideo: boolean
  timing: ClipTiming
}

export interface MediumSize {
  width: number
  height: number
}

export interface MediumViewProps {
  source: MediumSource
  /** What its player is called in the page. */
  player: string
  gain?: number
  onMeasured?: (size: MediumSize) => void
  /** Told when the first picture can be drawn, or none ever will be. */
  onSettled?: () => void
  feed?: PictureFeed
}

/** A picture or clip; one that cannot be loaded leaves its place empty. */
export function MediumView({ source, player, gain, onMeasured, onSettled, feed }: MediumViewProps) {
  const { path, isVideo, timing } = source
  if (isVideo) {
    return (
      <SyncedVideo
        data-player={player}
        path={path}
        timing={timing}
        gain={gain}
        onLoadedMetadata={({ currentTarget: { videoWidth: width, videoHeight: height } }) =>
          onMeasured?.({ width, height })
        }
        feed={feed}
        onLoadedData={onSettled}
        onError={onSettled}
      />
    )
  }
  return (
    <img
      src={toPageAddress(buildLocalMediaUrl(path))}
      alt=""
      draggable={false}
      onLoad={({ currentTarget }) => {
        onMeasured?.({ width: currentTarget.naturalWidth, height: currentTarget.naturalHeight })
        // A large photo that is not decoded yet would leave its place empty for some frames.
        void currentTarget
          .decode()
          .then(() => feed?.show(currentTarget))
          .catch(() => {})
          .then(onSettled)
      }}
      onError={onSettled}
    />
  )
}

/** The whole medium in its own shape, so large that it fills the box around it; its blur boxes lie on it. */
export function FittedMedium({
  cutY,
  zoom,
  boxes,
  onMeasured,
  ...view
}: MediumViewProps & {
  /** What stays of a medium that is too tall: 0 its top, 1 its bottom. */
  cutY: number
  zoom: number
  boxes?: readonly DelogoRect[]
}) {
  const [size, setSize] = useState<MediumSize>()
  const style = { '--ratio': size && size.width / size.height, '--cut': cutY, '--zoom': zoom }
  return (
    <div className={size ? 'stage-fitted' : 'stage-layer'} style={style as CSSProperties}>
      <MediumView
        {...view}
        onMeasured={(measured) => {
          setSize(measured)
          onMeasured?.(measured)
        }}
      />
      <BlurBoxes boxes={boxes} />
    </div>
  )
}

/** The places that the MP4 shows blurred, in fractions of the element around them. */
export function BlurBoxes({ boxes = [], ofScene }: { boxes?: readonly DelogoRect[]; ofScene?: boolean }) {
  return boxes.map(({ id, x, y, w, h }) => (
    <span
      key={id}
      className={ofScene ? 'stage-blur-box is-of-scene' : 'stage-blur-box'}
      style={{ left: `${x * 100}%`, top: `${y * 100}%`, width: `${w * 100}%`, height: `${h * 100}%` }}
    />
  ))
}

/** Moves its contents; the motion begins anew with every `restartKey`, without loading the contents again. */
export function MovingBox({
  motion,
  restartKey,
  children,
}: {
  motion: MotionPreview | null
  restartKey: string
  children: ReactNode
}) {
  const box = useRef<HTMLDivElement>(null)
  // biome-ignore lint/correctness/useExhaustiveDependencies: the key says when to begin again
  useEffect(() => {
    if (!motion || matchMedia('(prefers-reduced-motion: reduce)').matches) return
    const { from, to, seconds } = motion
    const run = box.current?.animate([{ transform: from }, { transform: to }], {
      duration: seconds * 1000,
      easing: 'ease-in-out',
      direction: 'alternate',
      iterations: Number.POSITIVE_INFINITY,
    })
    return () => run?.cancel()
  }, [motion, restartKey])
  return (
    <div ref={box} className="stage-layer">
      {children}
    </div>
  )
}
