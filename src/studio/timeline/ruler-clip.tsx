/*
 * Draws one scene as a clip on the ruler, with its name or a voice warning, its length and two
 * edges to drag. Length times zoom gives the width, and the width decides which details have room.
 * A click goes to pickScene and a press on an edge to startTrimDrag; the clip keeps no state of
 * its own.
 */
import { Film, Image, TriangleAlert } from 'lucide-react'
import { memo } from 'react'
import { type ClipPoints, type MediaAsset, type Scene, stripHighlightMarkers } from '../../shared/index.ts'
import { useUiLang } from '../store/index.ts'
import { classes, Icon } from '../ui/index.ts'
import { MIN_CLIP_PX } from './ruler-scale.ts'
import { resolveMediumKind } from './scene-facts.ts'
import { SceneThumbnail } from './scene-thumbnail.tsx'
import { lostVoiceWords } from './scene-voice.tsx'
import { pickScene } from './seek.ts'
import { startTrimDrag } from './trim-drag.ts'

const KIND_ICONS = { none: TriangleAlert, video: Film, picture: Image }
/** Narrower clips have no room for their clip points, and for the icon of their medium. */
const POINTS_FROM_PX = 115
/**
 * At 40 px per second the icon appears from 2.25 s and the clip points from about 2.9 s.
 */
const ICON_FROM_PX = 90

/**
 * One scene on the ruler, as long as it lasts. It stands after the one before it, so that an edge that is dragged
 * redraws one clip and the page only moves the others.
 */
export const RulerClip = memo(function RulerClip({
  scene,
  index,
  durationSec,
  inSec,
  outSec,
  asset,
  isSelected,
  pxPerSec,
}: ClipPoints & {
  /**
   * The clip points arrive as plain numbers, so memo holds even when the ruler has built new point
   * objects. Scene and asset are compared by identity: an untouched scene must stay the same
   * object, or its clip is redrawn.
   */
  scene: Scene
  index: number
  durationSec: number
  asset: MediaAsset | undefined
  isSelected: boolean
  pxPerSec: number
}) {
  const { t } = useUiLang()
  // Joined with || so that an empty headline falls through to the asset's name, and then to the
  // number counted from one.
  const name =
    stripHighlightMarkers(scene.displayHeadline) ||
    asset?.name ||
    t(`Cảnh #${index + 1}`, `Scene #${index + 1}`)
  // Only the inner box is widened. A scene of 0.8 s at 40 px per second keeps a place of 32 px, so
  // later clips stay on the scale, while its box is 44 px wide.
  const width = Math.max(MIN_CLIP_PX, durationSec * pxPerSec)
  const kind = resolveMediumKind(scene)
  // When there is a loss, its label takes the place of the name and its hint that of the tooltip.
  const lost = lostVoiceWords(scene, durationSec, t)
  return (
    <div className="ruler-place" style={{ width: durationSec * pxPerSec }}>
      <div className={classes('clip', isSelected && 'is-selected')} style={{ width }}>
        {kind !== 'none' && <SceneThumbnail scene={scene} />}
        <button
          type="button"
          className="clip-pick"
          aria-label={`#${index + 1} ${name}`}
          aria-pressed={isSelected}
          title={lost?.hint ?? name}
          onClick={() => pickScene(scene.id)}
        />
        <span className="line num">
          <b className="scene-no">#{index + 1}</b>
          {width >= ICON_FROM_PX && <Icon icon={KIND_ICONS[kind]} />}
          <span className="push">{durationSec.toFixed(1)}s</span>
        </span>
        <span className="line">
          <span className={classes('cut', lost && 'is-warn')}>{lost?.label ?? name}</span>
          {width >= POINTS_FROM_PX && (
            <span className="num hint push">
              {inSec.toFixed(1)}–{outSec.toFixed(1)}s
            </span>
          )}
        </span>
        <span
          className="clip-edge"
          title={t(
            'Kéo mép trái để cắt phần đầu clip (In-point)',
            'Drag left handle to trim clip start (In-point)',
          )}
          onPointerDown={(event) => startTrimDrag(event, scene.id, 'in')}
        />
        <span
          className="clip-edge is-out"
          title={t(
            'Kéo mép phải để cắt phần cuối clip (Out-point)',
            'Drag right handle to trim clip end (Out-point)',
          )}
          onPointerDown={(event) => startTrimDrag(event, scene.id, 'out')}
        />
      </div>
    </div>
  )
})
