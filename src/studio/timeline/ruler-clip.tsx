import { Film, Image, TriangleAlert } from 'lucide-react'
import { memo } from 'react'
import { type MediaAsset, stripHighlightMarkers } from '../../shared/index.ts'
import type { SceneMetric } from '../stage/index.ts'
import { useLumetraStore, useUiLang } from '../store/index.ts'
import { classes, Icon } from '../ui/index.ts'
import { MIN_CLIP_PX } from './ruler-scale.ts'
import { resolveMediumKind } from './scene-facts.ts'
import { SceneThumbnail } from './scene-thumbnail.tsx'
import { seekTimelineToSec } from './seek.ts'

const KIND_ICONS = { none: TriangleAlert, video: Film, picture: Image }

/** One scene on the ruler, as long as it lasts; a click selects it and moves the playhead to its start. */
export const RulerClip = memo(function RulerClip({
  metric: { scene, index, startSec, durationSec },
  asset,
  isSelected,
  pxPerSec,
}: {
  metric: SceneMetric
  asset: MediaAsset | undefined
  isSelected: boolean
  pxPerSec: number
}) {
  const { t } = useUiLang()
  const name =
    stripHighlightMarkers(scene.displayHeadline) ||
    asset?.name ||
    t(`Cảnh #${index + 1}`, `Scene #${index + 1}`)
  const width = Math.max(MIN_CLIP_PX, durationSec * pxPerSec)
  const kind = resolveMediumKind(scene)
  return (
    <button
      type="button"
      className={classes('clip', isSelected && 'is-selected')}
      style={{ left: startSec * pxPerSec, width }}
      aria-pressed={isSelected}
      title={name}
      onClick={() => {
        useLumetraStore.getState().selectScene(scene.id)
        seekTimelineToSec(startSec)
      }}
    >
      {kind !== 'none' && <SceneThumbnail scene={scene} />}
      <span className="line num">
        <b className="scene-no">#{index + 1}</b>
        <Icon icon={KIND_ICONS[kind]} />
        <span className="push">{durationSec.toFixed(1)}s</span>
      </span>
      <span className="cut">{name}</span>
    </button>
  )
})
