import type { KeyboardEvent } from 'react'
import { type ElementOffset, STAGE_HIT_LABEL_EN } from '../../../shared/index.ts'
import { changeMove, type OverlayHitRegion } from '../../overlay/index.ts'
import { useLumetraStore, useUiLang } from '../../store/index.ts'
import { classes } from '../../ui/index.ts'
import { pressStageTarget, useStageClicks } from '../use-stage-clicks.ts'
import { dragElement, isDraggableTemplateTarget } from './drag-rules.ts'
import type { StageDrag } from './use-stage-drag.ts'

const HOME = { dxPct: 0, dyPct: 0 }

/** Space selects the element that has the focus; it must not play the video as well. */
export function keepSpace(event: KeyboardEvent): void {
  if (event.code === 'Space') event.stopPropagation()
}

/** Class names that keep the label of a box inside the stage; the box's left and top edge are percent of it. */
export const placeLabel = (left: number, top: number) => [top < 5 && 'is-high', left > 50 && 'is-right']

/** The area over one element of the template: a click selects it, a drag moves it. */
function HitRegion({ region, drag }: { region: OverlayHitRegion; drag: StageDrag }) {
  const { t } = useUiLang()
  const { target, moveKey = target, move: offset = HOME } = region
  const isSelected = useLumetraStore((studio) => studio.selectedStageTarget === target)
  const { selectStageTarget, updateNewsVisualConfig } = useLumetraStore.getState()
  const isDraggable = isDraggableTemplateTarget(target)
  const isDragged = drag.target === target
  const label = t(region.label, STAGE_HIT_LABEL_EN.get(target) ?? region.label)

  const isMoved = Math.abs(offset.dxPct) >= 0.1 || Math.abs(offset.dyPct) >= 0.1

  // The offsets are read at every step, or a change of another element meanwhile would be lost.
  function moveTo(place?: ElementOffset): void {
    const { elementOffsets } = useLumetraStore.getState().newsVisualConfig
    updateNewsVisualConfig({ elementOffsets: changeMove(elementOffsets, target, moveKey, place) })
  }
  function hint(): string {
    if (!isDraggable) return ''
    if (isDragged) return t(' · Đang kéo', ' · Dragging')
    return isMoved
      ? t(' · Kéo / 2x click đặt lại', ' · Drag / 2x click reset')
      : t(' · Kéo di chuyển', ' · Drag to move')
  }

  return (
    <button
      type="button"
      className={classes(
        'stage-hit',
        isDraggable && 'is-movable',
        (isSelected || isDragged) && 'is-selected',
        ...placeLabel(region.xPct, region.yPct),
      )}
      data-stage-target={target}
      style={{
        left: `${region.xPct}%`,
        top: `${region.yPct}%`,
        width: `${region.wPct}%`,
        height: `${region.hPct}%`,
      }}
      aria-label={label}
      title={
        isDraggable
          ? t(
              `Kéo tự do để di chuyển “${label}” (tự hút giữa 50%) · Nháy đúp để đặt lại vị trí gốc`,
              `Drag to reposition "${label}" (snaps to 50% center) · Double-click to reset`,
            )
          : t(`Nhấn để mở tùy chỉnh “${label}” ở cột bên phải`, `Click to customize "${label}" on the right`)
      }
      onPointerDown={(event) => {
        if (event.button !== 0) return
        pressStageTarget(target)
        if (!isDraggable) return
        drag.start(event, target, (travel) => {
          const moved = dragElement(region, offset, travel)
          moveTo(moved.offset)
          return moved.isCentred
        })
      }}
      onClick={(event) => {
        event.stopPropagation()
        selectStageTarget(target)
      }}
      onDoubleClick={() => {
        if (isDraggable && isMoved) moveTo()
      }}
      onKeyDown={keepSpace}
    >
      <span className="stage-chip">
        {label}
        {hint()}
      </span>
    </button>
  )
}

/** The areas over the elements that the painter has drawn, while the video stands still. */
export function HitRegions({ regions, drag }: { regions: readonly OverlayHitRegion[]; drag: StageDrag }) {
  const isPlaying = useLumetraStore((studio) => studio.isPlaying)
  const takesClicks = useStageClicks()
  if (isPlaying || !takesClicks) return null
  return regions.map((region) => <HitRegion key={region.target} region={region} drag={drag} />)
}
