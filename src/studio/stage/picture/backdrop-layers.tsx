import {
  isCustomBackgroundVideo,
  type OverlayBackgroundConfig,
  resolveStageDimensions,
} from '../../../shared/index.ts'
import { getPresetFullBackdropDataUrl } from '../../overlay/index.ts'
import { useLumetraStore } from '../../store/index.ts'
import { resolveLoopSeek } from '../playback/scene-sound.ts'
import { BlurredPicture } from './blurred-picture.tsx'
import type { StageComposition } from './compose-stage.ts'
import type { PictureFeed } from './picture-feed.ts'
import { MediumView } from './stage-medium.tsx'
import type { ClipTiming } from './synced-video.tsx'

/** A backdrop video runs on from scene to scene. */
const BACKDROP_TIMING: ClipTiming = {
  timeAt: (playTimeSec, clipSec) => resolveLoopSeek(playTimeSec, clipSec > 0.2 ? clipSec - 0.1 : 0),
  runOf: () => ({ speed: 1, loops: true }),
  startSec: 0,
  endSec: Number.POSITIVE_INFINITY,
  isHeld: false,
}

function Dim({ opacity }: { opacity: number }) {
  return opacity > 0 && <span className="stage-layer" style={{ background: '#000', opacity }} />
}

function OwnBackdrop({ background }: { background: OverlayBackgroundConfig }) {
  const path = background.customMediaPath.trim()
  const isVideo = isCustomBackgroundVideo(background)
  return <MediumView player="backdrop" source={{ path, isVideo, timing: BACKDROP_TIMING }} />
}

function ProjectBackdrop({ source }: { source: 'custom_media' | 'solid_color' | 'preset_deck' }) {
  const background = useLumetraStore((studio) => studio.customOverlay.background)
  const aspectRatio = useLumetraStore((studio) => studio.aspectRatio)
  if (source === 'custom_media') return <OwnBackdrop background={background} />
  if (source === 'solid_color') {
    return <span className="stage-layer" style={{ background: background.solidColorHex || '#0F172A' }} />
  }
  const picture = getPresetFullBackdropDataUrl(background.presetId, aspectRatio)
  return picture && <img src={picture} alt="" draggable={false} />
}

/** What lies behind the pictures of a scene. */
export function BackdropLayer({
  backdrop,
  feed,
}: {
  backdrop: StageComposition['backdrop']
  feed: PictureFeed
}) {
  const aspectRatio = useLumetraStore((studio) => studio.aspectRatio)
  if (!backdrop) return null
  const { width: w, height: h } = resolveStageDimensions(aspectRatio)
  const { blur, fill, dim } = backdrop
  return (
    <div className="stage-layer">
      {blur && <BlurredPicture feed={feed} blur={blur} area={{ w, h }} />}
      <div className="stage-layer" style={{ maskImage: fill?.mask }}>
        {fill && <ProjectBackdrop source={fill.source} />}
        <Dim opacity={dim} />
      </div>
    </div>
  )
}

/** The user's own backdrop where it fades out over the pictures. */
export function FadeDeckLayer({ deck }: { deck: StageComposition['fadeDeck'] }) {
  const background = useLumetraStore((studio) => studio.customOverlay.background)
  if (!deck) return null
  return (
    <div className="stage-layer" style={{ maskImage: deck.mask }}>
      <OwnBackdrop background={background} />
      <Dim opacity={deck.dim} />
    </div>
  )
}
