import { type RefObject, useEffect, useLayoutEffect, useRef, useState } from 'react'
import { isClickAgain } from './double-click.ts'

/** Marks an element that floats above the page; the last one in the document lies on top. */
export const layerMark = { 'data-layer': '' }

type LayerOptions = {
  onClose: () => void
  /** The control that opened the layer; a press on it is its own business. */
  anchor?: RefObject<HTMLElement | null>
  /** Also close on a press outside, or only on one on the backdrop that holds the layer. */
  outside?: boolean | 'backdrop'
  /** Also close on Escape. */
  onEscape?: boolean
}

/** Closes the topmost layer on Escape or on a press outside, and gives the focus back to where it was. */
export function useLayer(
  layer: RefObject<HTMLElement | null>,
  { onClose, anchor, outside = true, onEscape = true }: LayerOptions,
) {
  const close = useRef(onClose)
  close.current = onClose

  const [opener] = useState(() => document.activeElement)
  useLayoutEffect(() => {
    const box = layer.current
    return () => {
      // Only a focus that vanishes with the layer goes back; one that the user has set elsewhere stays.
      const now = document.activeElement
      if (now && now !== document.body && !box?.contains(now)) return
      queueMicrotask(() => {
        if (!box?.isConnected && opener instanceof HTMLElement && opener.isConnected) opener.focus()
      })
    }
  }, [layer, opener])

  useEffect(() => {
    const isTop = () => [...document.querySelectorAll('[data-layer]')].at(-1) === layer.current
    const onKey = (event: KeyboardEvent) => {
      // While a Vietnamese input method composes a word, Escape belongs to it.
      if (!onEscape || event.key !== 'Escape' || event.isComposing || event.defaultPrevented || !isTop())
        return
      event.preventDefault()
      close.current()
    }
    const onPress = (event: MouseEvent) => {
      // A double click on what opens a window would close it again.
      if (!outside || isClickAgain(event) || !isTop() || !(event.target instanceof Node)) return
      if (outside === 'backdrop' && event.target !== layer.current?.parentElement) return
      if (layer.current?.contains(event.target) || anchor?.current?.contains(event.target)) return
      close.current()
    }
    // A drag takes the mouse event of its press away, a pointer event doesn't count clicks.
    const press = outside === 'backdrop' ? 'mousedown' : 'pointerdown'
    document.addEventListener('keydown', onKey)
    document.addEventListener(press, onPress, true)
    return () => {
      document.removeEventListener('keydown', onKey)
      document.removeEventListener(press, onPress, true)
    }
  }, [layer, anchor, outside, onEscape])
}

const margin = 8
const gap = 4

type Size = { width: number; height: number }
type Edges = { left: number; right: number; top: number; bottom: number }
export type Spot = { left: number; top: number; width?: number; maxHeight: number }
/** Where a floating box stands, in pixels of the window: beside its anchor, from its own size and the window's. */
export type PlaceRule = (anchor: Edges, box: Size, view: Size) => Spot

/** Where a floating box stands beside its anchor: below it, or above when there is more room, always inside the
 * window. */
export function placeBeside(
  anchor: Edges,
  box: Size,
  view: Size,
  align: 'start' | 'end' | 'center' = 'start',
): Spot {
  const below = view.height - anchor.bottom - gap - margin
  const above = anchor.top - gap - margin
  const isBelow = box.height <= below || below >= above
  const maxHeight = Math.max(0, isBelow ? below : above)
  const height = Math.min(box.height, maxHeight)
  const wanted =
    align === 'start'
      ? anchor.left
      : align === 'end'
        ? anchor.right - box.width
        : (anchor.left + anchor.right - box.width) / 2
  return {
    left: Math.max(margin, Math.min(wanted, view.width - box.width - margin)),
    top: isBelow ? anchor.bottom + gap : anchor.top - gap - height,
    maxHeight,
  }
}
