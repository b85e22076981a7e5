import { type ComponentProps, type RefObject, useLayoutEffect, useRef } from 'react'
import { createPortal } from 'react-dom'
import { classes } from './classes.ts'
import { layerMark, type PlaceRule, placeBeside, useLayer } from './layer.ts'

export type PopoverProps = ComponentProps<'div'> & {
  anchor: RefObject<HTMLElement | null>
  onClose: () => void
  align?: 'start' | 'end' | 'center'
  /** At least as wide as its anchor. */
  wide?: boolean
  /** Another rule for its place. Hand in the same function as long as the rule is the same: a new one places the
   * box anew. */
  placeBy?: PlaceRule
}

/** A floating box beside the control that opened it. Draw it only while it is open. It closes on Escape, on a
 * press outside and when the page is scrolled away under it. */
export function Popover({
  anchor,
  onClose,
  align,
  wide,
  placeBy,
  className,
  style,
  children,
  ...rest
}: PopoverProps) {
  const box = useRef<HTMLDivElement>(null)
  useLayer(box, { onClose, anchor })

  useLayoutEffect(() => {
    const place = () => {
      if (!box.current || !anchor.current) return
      const at = anchor.current.getBoundingClientRect()
      const look = box.current.style
      if (wide) look.minWidth = `${at.width}px`
      look.maxHeight = ''
      const size = { width: box.current.offsetWidth, height: box.current.offsetHeight }
      const view = { width: innerWidth, height: innerHeight }
      const spot = placeBy ? placeBy(at, size, view) : placeBeside(at, size, view, align)
      if (spot.width) Object.assign(look, { width: `${spot.width}px`, maxWidth: 'none' })
      look.left = `${spot.left}px`
      look.top = `${spot.top}px`
      look.maxHeight = `${spot.maxHeight}px`
    }
    place()
    const onScroll = (event: Event) => {
      if (!(event.target instanceof Node) || !box.current?.contains(event.target)) place()
    }
    const observer = new ResizeObserver(place)
    if (box.current) observer.observe(box.current)
    addEventListener('resize', place)
    document.addEventListener('scroll', onScroll, true)
    return () => {
      observer.disconnect()
      removeEventListener('resize', place)
      document.removeEventListener('scroll', onScroll, true)
    }
  }, [anchor, align, wide, placeBy])

  return createPortal(
    <div ref={box} className={classes('popover', className)} style={style} {...layerMark} {...rest}>
      {children}
    </div>,
    document.body,
  )
}
