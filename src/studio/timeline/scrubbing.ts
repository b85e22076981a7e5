import type { PointerEvent } from 'react'

/** Seeks at a press and with every move until the button is released, also outside of the window. */
export function scrubWith(seek: (clientX: number) => void) {
  return {
    onPointerDown(event: PointerEvent<Element>) {
      if (event.button !== 0) return
      event.currentTarget.setPointerCapture(event.pointerId)
      seek(event.clientX)
    },
    onPointerMove(event: PointerEvent<Element>) {
      if (event.currentTarget.hasPointerCapture(event.pointerId)) seek(event.clientX)
    },
  }
}
