import type { PointerEvent as Press } from 'react'

/**
 * Follows the pointer of a press until its button is released, also outside of the window. `end` gets the release, or
 * nothing when the system has taken the pointer away.
 */
export function followPointer(
  { currentTarget, pointerId }: Press<Element>,
  move: (event: PointerEvent) => void,
  end?: (release?: PointerEvent) => void,
): void {
  currentTarget.setPointerCapture(pointerId)
  const listening = new AbortController()
  const listen = (name: 'pointermove' | 'pointerup' | 'pointercancel', run: (event: PointerEvent) => void) =>
    window.addEventListener(name, (event) => event.pointerId === pointerId && run(event), {
      signal: listening.signal,
    })
  const finish = (release?: PointerEvent) => {
    listening.abort()
    end?.(release)
  }
  listen('pointermove', move)
  listen('pointerup', finish)
  listen('pointercancel', () => finish())
}
