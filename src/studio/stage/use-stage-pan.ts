import {
  type MouseEvent,
  type PointerEvent,
  type RefObject,
  useCallback,
  useLayoutEffect,
  useRef,
} from 'react'
import { clamp } from '../../shared/index.ts'
import { useLumetraStore } from '../store/index.ts'
import { followPointer } from '../ui/index.ts'
import type { PixelSize } from './stage-size.ts'

const WHEEL_ZOOM = 10
/** How far the edge of an enlarged stage may be moved into the room around it. */
const SLACK_PX = 80

/** How far the stage may be moved from its place in the middle, in each direction. */
export const resolvePanLimits = (stage: PixelSize, room: PixelSize): PixelSize => ({
  width: Math.max(0, (stage.width - room.width) / 2 + SLACK_PX),
  height: Math.max(0, (stage.height - room.height) / 2 + SLACK_PX),
})

/** Lets the wheel zoom the stage, and wheel and mouse move an enlarged one. The stage moves without being drawn anew. */
export function useStagePan(
  wrap: RefObject<HTMLElement | null>,
  stage: RefObject<HTMLElement | null>,
  size: PixelSize,
  room: PixelSize,
) {
  const offset = useRef({ x: 0, y: 0 })
  const hasPanned = useRef(false)
  const limits = useRef(resolvePanLimits(size, room))
  const canPan = useLumetraStore((studio) => studio.stageZoomPercent > 100)

  const moveTo = useCallback(
    (x: number, y: number) => {
      const { width, height } = limits.current
      offset.current = { x: clamp(x, -width, width), y: clamp(y, -height, height) }
      if (stage.current) stage.current.style.translate = `${offset.current.x}px ${offset.current.y}px`
    },
    [stage],
  )
  const centre = useCallback(() => moveTo(0, 0), [moveTo])

  const { width, height } = size
  const { width: roomWidth, height: roomHeight } = room
  useLayoutEffect(() => {
    limits.current = canPan
      ? resolvePanLimits({ width, height }, { width: roomWidth, height: roomHeight })
      : { width: 0, height: 0 }
    moveTo(offset.current.x, offset.current.y)
  }, [canPan, width, height, roomWidth, roomHeight, moveTo])

  useLayoutEffect(() => {
    const element = wrap.current
    const onWheel = (event: WheelEvent) => {
      const { stageZoomPercent, stepStageZoom } = useLumetraStore.getState()
      if (event.ctrlKey || event.metaKey) {
        event.stopPropagation()
        stepStageZoom(event.deltaY < 0 ? WHEEL_ZOOM : -WHEEL_ZOOM)
      } else if (stageZoomPercent > 100) {
        moveTo(offset.current.x - event.deltaX, offset.current.y - event.deltaY)
      } else return
      event.preventDefault()
    }
    // Listeners of React can't keep the page from scrolling.
    element?.addEventListener('wheel', onWheel, { passive: false })
    return () => element?.removeEventListener('wheel', onWheel)
  }, [wrap, moveTo])

  const pans = ({ button, altKey, target }: MouseEvent) =>
    (button === 1 || (button === 0 && altKey && canPan)) && !(target as Element).closest('.stage-demo')

  function start(press: PointerEvent<Element>): void {
    const { clientX, clientY } = press
    const { x, y } = offset.current
    followPointer(press, (event) => moveTo(x + event.clientX - clientX, y + event.clientY - clientY))
  }

  return {
    canPan,
    centre,
    /** For the room around the stage; they see a press before whatever lies on the stage. */
    handlers: {
      onPointerDownCapture(event: PointerEvent<Element>) {
        hasPanned.current = pans(event)
        if (!hasPanned.current) return
        event.stopPropagation()
        start(event)
      },
      // Otherwise the middle button begins to scroll by itself.
      onMouseDownCapture: (event: MouseEvent) => pans(event) && event.preventDefault(),
      onClickCapture: (event: MouseEvent) => hasPanned.current && event.stopPropagation(),
    },
  }
}
