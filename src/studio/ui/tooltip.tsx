import { type ReactNode, useEffect, useLayoutEffect, useRef, useState } from 'react'
import { createPortal } from 'react-dom'
import { placeBeside } from './layer.ts'

/** How long the pointer rests before the words appear, in milliseconds. */
const delay = 500

/** Extra words beside a control that has the pointer or the keyboard focus; never for what one must know. */
export function Tooltip({
  text,
  shortcut,
  children,
}: {
  text: ReactNode
  shortcut?: string
  children: ReactNode
}) {
  const [isOpen, setOpen] = useState(false)
  const wrap = useRef<HTMLSpanElement>(null)
  const box = useRef<HTMLSpanElement>(null)
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined)

  const hide = () => {
    clearTimeout(timer.current)
    setOpen(false)
  }
  const show = (wait: number) => {
    clearTimeout(timer.current)
    timer.current = setTimeout(() => setOpen(true), wait)
  }
  useEffect(() => () => clearTimeout(timer.current), [])
  useLayoutEffect(() => {
    const anchor = wrap.current?.firstElementChild
    if (!isOpen || !box.current || !anchor) return
    const size = { width: box.current.offsetWidth, height: box.current.offsetHeight }
    const spot = placeBeside(
      anchor.getBoundingClientRect(),
      size,
      { width: innerWidth, height: innerHeight },
      'center',
    )
    box.current.style.left = `${spot.left}px`
    box.current.style.top = `${spot.top}px`
  }, [isOpen])

  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: it only watches the control inside
    <span
      ref={wrap}
      style={{ display: 'contents' }}
      onPointerEnter={() => show(delay)}
      onPointerLeave={hide}
      onPointerDown={hide}
      onKeyDown={hide}
      onFocus={(event) => event.target.matches(':focus-visible') && show(0)}
      onBlur={hide}
    >
      {children}
      {isOpen &&
        createPortal(
          <span ref={box} className="tooltip is-floating" role="tooltip">
            {text} {shortcut && <kbd className="kbd">{shortcut}</kbd>}
          </span>,
          document.body,
        )}
    </span>
  )
}
