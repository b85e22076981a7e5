import type { PointerEvent } from 'react'
import type { OverlayBoxBounds, SceneOverlayRenderResult } from '../../overlay/index.ts'
import { useLumetraStore, useUiLang } from '../../store/index.ts'
import { classes } from '../../ui/index.ts'
import { pressStageTarget, useStageClicks } from '../use-stage-clicks.ts'
import { dragCentre, dragLogoCorner, dragTextSide, type Travel } from './drag-rules.ts'
import { keepSpace, placeLabel } from './hit-regions.tsx'
import type { StageDrag } from './use-stage-drag.ts'

/** A grip of a box: dragging it changes the size, not the place. */
interface Grip {
  side: 'left' | 'right' | 'corner'
  title: string
  drag: (travel: Travel) => void
}

interface FreeBoxProps {
  target: 'static_logo' | 'static_text'
  bounds: OverlayBoxBounds
  label: string
  title: string
  drag: StageDrag
  onMove: (place: { posXPercent: number; posYPercent: number }) => void
  grips: Grip[]
}

/** The dashed box over an element of the user's own, also while the video plays. */
function FreeBox({ target, bounds, label, title, drag, onMove, grips }: FreeBoxProps) {
  const isSelected = useLumetraStore((studio) => studio.selectedStageTarget === target)
  const isPlaying = useLumetraStore((studio) => studio.isPlaying)
  const selectStageTarget = useLumetraStore((studio) => studio.selectStageTarget)
  const { centerXPct, centerYPct, widthPct, heightPct } = bounds
  const left = centerXPct - widthPct / 2
  const top = centerYPct - heightPct / 2

  function press(event: PointerEvent, move: (travel: Travel) => boolean): void {
    event.stopPropagation()
    pressStageTarget(target)
    drag.start(event, target, move)
  }
  return (
    <div
      className={classes(
        'stage-free-box',
        `is-${target}`,
        (isSelected || drag.target === target) && 'is-selected',
        ...placeLabel(left, top),
      )}
      data-stage-target={target}
      style={{
        left: `${left}%`,
        top: `${top}%`,
        width: `${widthPct}%`,
        height: `${heightPct}%`,
      }}
    >
      <button
        type="button"
        aria-label={label}
        title={title}
        onPointerDown={(event) =>
          press(event, (travel) => {
            const place = dragCentre(bounds, travel)
            onMove(place)
            return place.posXPercent === 50
          })
        }
        onClick={(event) => {
          event.stopPropagation()
          selectStageTarget(target)
        }}
        onKeyDown={keepSpace}
      >
        {isSelected && !isPlaying && <span className="stage-chip">{label}</span>}
      </button>
      {grips.map((grip) => (
        <span
          key={grip.side}
          className={`stage-grip is-${grip.side}`}
          title={grip.title}
          onPointerDown={(event) =>
            press(event, (travel) => {
              grip.drag(travel)
              return false
            })
          }
        />
      ))}
    </div>
  )
}

/** The boxes over the user's own logo and text, and the line in the middle while one stands there. */
export function FreeElementBoxes({ places, drag }: { places: SceneOverlayRenderResult; drag: StageDrag }) {
  const { t } = useUiLang()
  const logo = useLumetraStore((studio) => studio.customOverlay.staticLogo)
  const text = useLumetraStore((studio) => studio.customOverlay.staticText)
  const { updateStaticLogo, updateStaticText } = useLumetraStore.getState()
  const takesClicks = useStageClicks()
  if (!takesClicks) return null
  const textGrip = (side: 'left' | 'right'): Grip => ({
    side,
    title: t('Kéo để chỉnh độ rộng khung chữ', 'Drag to resize text box width'),
    drag: (travel) => updateStaticText({ boxWidthPercent: dragTextSide(text.boxWidthPercent, side, travel) }),
  })
  return (
    <>
      {drag.isCentred && <span className="stage-centre-line" />}
      {logo.enabled && places.logoBounds && (
        <FreeBox
          target="static_logo"
          bounds={places.logoBounds}
          drag={drag}
          label={t('Logo Kênh', 'Channel Logo')}
          title={t(
            'Nhấn để mở tùy chỉnh Logo bên phải · Kéo để di chuyển (tự hút giữa 50%)',
            'Click to customize Logo on the right · Drag to move (snaps to 50% center)',
          )}
          onMove={(place) => updateStaticLogo({ positionPreset: 'custom', ...place })}
          grips={[
            {
              side: 'corner',
              title: t('Kéo góc để phóng to/thu nhỏ Logo', 'Drag corner to resize Logo'),
              drag: (travel) => updateStaticLogo({ scalePercent: dragLogoCorner(logo.scalePercent, travel) }),
            },
          ]}
        />
      )}
      {text.enabled && places.textBounds && (
        <FreeBox
          target="static_text"
          bounds={places.textBounds}
          drag={drag}
          label={t('Chữ Dán Thêm', 'Text Overlay')}
          title={t(
            'Nhấn để mở tùy chỉnh Chữ Dán Thêm bên phải · Kéo để di chuyển (tự hút giữa 50%)',
            'Click to customize Text Overlay on the right · Drag to move (snaps to 50% center)',
          )}
          onMove={updateStaticText}
          grips={[textGrip('left'), textGrip('right')]}
        />
      )}
    </>
  )
}
