import { type PointerEvent, type RefObject, useState } from 'react'
import { useLumetraStore } from '../../store/index.ts'
import { followPointer } from '../../ui/index.ts'
import type { Travel } from './drag-rules.ts'

/** So far the mouse may slip in a click, in pixels. */
const SLIP_PX = 2

/** Keeps the click that ends a drag from what was dragged: nobody meant one. */
function dropNextClick(): void {
  const drop = (event: MouseEvent) => event.stopPropagation()
  window.addEventListener('click', drop, { capture: true })
  // It comes with the release, or not at all.
  setTimeout(() => window.removeEventListener('click', drop, { capture: true }))
}

export interface StageDrag {
  /** What is being dragged. */
  target: string | null
  /** It stands in the middle of the stage. */
  isCentred: boolean
  /** Begins a drag with a press; `move` shows each step and answers whether the element stands in the middle. */
  start(event: PointerEvent<Element>, target: string, move: (travel: Travel) => boolean): void
}

/** One drag at a time on the stage; it goes on outside of the window until the button is released. */
export function useStageDrag(stage: RefObject<Element | null>): StageDrag {
  const [state, setState] = useState<Pick<StageDrag, 'target' | 'isCentred'>>({
    target: null,
    isCentred: false,
  })

  function start(press: PointerEvent<Element>, target: string, move: (travel: Travel) => boolean): void {
    const { clientX, clientY } = press
    const endStep = useLumetraStore.joinEdits()
    let hasMoved = false
    followPointer(
      press,
      (event) => {
        hasMoved ||= Math.hypot(event.clientX - clientX, event.clientY - clientY) > SLIP_PX
        if (!hasMoved) return
        const box = stage.current?.getBoundingClientRect()
        if (!box?.width || !box.height) return
        const isCentred = move({
          x: ((event.clientX - clientX) / box.width) * 100,
          y: ((event.clientY - clientY) / box.height) * 100,
        })
        setState((before) => (before.isCentred === isCentred ? before : { target, isCentred }))
      },
      () => {
        endStep()
        if (hasMoved) dropNextClick()
        setState({ target: null, isCentred: false })
      },
    )
    setState({ target, isCentred: false })
  }
  return { ...state, start }
}
