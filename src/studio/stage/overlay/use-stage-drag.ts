import { type PointerEvent, type RefObject, useState } from 'react'
import { useLumetraStore } from '../../store/index.ts'
import type { Travel } from './drag-rules.ts'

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
    const { pointerId, clientX, clientY, currentTarget } = press
    currentTarget.setPointerCapture(pointerId)
    const listening = new AbortController()
    const endStep = useLumetraStore.joinEdits()
    const listen = (name: 'pointermove' | 'pointerup' | 'pointercancel', run: (event: MouseEvent) => void) =>
      window.addEventListener(name, (event) => event.pointerId === pointerId && run(event), {
        signal: listening.signal,
      })
    const finish = () => {
      listening.abort()
      endStep()
      setState({ target: null, isCentred: false })
    }
    listen('pointermove', (event) => {
      const box = stage.current?.getBoundingClientRect()
      if (!box?.width || !box.height) return
      const isCentred = move({
        x: ((event.clientX - clientX) / box.width) * 100,
        y: ((event.clientY - clientY) / box.height) * 100,
      })
      setState((before) => (before.isCentred === isCentred ? before : { target, isCentred }))
    })
    listen('pointerup', finish)
    listen('pointercancel', finish)
    setState({ target, isCentred: false })
  }
  return { ...state, start }
}
