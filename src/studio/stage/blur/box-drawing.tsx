import { type PointerEvent, useState } from 'react'
import { useLumetraStore, useUiLang } from '../../store/index.ts'
import { placeInPercent } from '../picture/stage-medium.tsx'
import { useStageClicks } from '../use-stage-clicks.ts'
import { boxBetween, finishBox, getNormalizedCoords, type StagePoint } from './drawn-box.ts'

interface Draft {
  dragStart: StagePoint
  dragCurrent: StagePoint
}

const pointOf = (event: PointerEvent) =>
  getNormalizedCoords(event, event.currentTarget.getBoundingClientRect())

/** Lies over the whole stage while the blur tool is on, and draws one box. */
export function BoxDrawing({ sceneId }: { sceneId: string | undefined }) {
  const takesClicks = useStageClicks()
  const [draft, setDraft] = useState<Draft>()
  if (takesClicks) return null

  const finish = () => {
    setDraft(undefined)
    const box = draft && finishBox(boxBetween(draft.dragStart, draft.dragCurrent))
    if (!box || !sceneId) return
    const { delogoScope, addProjectDelogoRegion, addSceneStageDelogoRegion, setStageToolMode } =
      useLumetraStore.getState()
    const region = { id: `rect-${Date.now()}`, ...box }
    if (delogoScope === 'project') addProjectDelogoRegion(region)
    else addSceneStageDelogoRegion(sceneId, region)
    setStageToolMode('preview')
  }
  return (
    <div
      className="stage-drawing"
      onPointerDown={(event) => {
        // The other buttons and Alt move the stage.
        if (event.button !== 0 || event.altKey) return
        const point = pointOf(event)
        setDraft({ dragStart: point, dragCurrent: point })
      }}
      onPointerMove={(event) => {
        if (draft) setDraft({ ...draft, dragCurrent: pointOf(event) })
      }}
      onPointerUp={finish}
      onPointerLeave={finish}
    >
      {draft && (
        <span
          className="stage-draft-box"
          style={placeInPercent(boxBetween(draft.dragStart, draft.dragCurrent))}
        />
      )}
    </div>
  )
}

/** Says what the mouse does while the blur tool is on. */
export function DrawingHint() {
  const { t } = useUiLang()
  const takesClicks = useStageClicks()
  const ratio = useLumetraStore((studio) => studio.aspectRatio)
  if (takesClicks) return null
  return (
    <p className="stage-drawing-hint">
      {t(
        `Kéo chuột trên khung ${ratio} để khoanh vùng chữ / phụ đề cần làm mờ`,
        `Drag across the ${ratio} monitor to draw a blur box over old text/subtitles`,
      )}
    </p>
  )
}
