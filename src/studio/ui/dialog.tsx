import { X } from 'lucide-react'
import {
  type ComponentProps,
  type KeyboardEvent,
  type ReactNode,
  useId,
  useLayoutEffect,
  useRef,
} from 'react'
import { createPortal } from 'react-dom'
import { IconButton } from './button.tsx'
import { classes } from './classes.ts'
import { Icon, type IconProps } from './icon.tsx'
import { layerMark, useLayer } from './layer.ts'

export type DialogFrameProps = ComponentProps<'div'> & {
  onClose: () => void
  /** Width in pixels; it shrinks with the window. */
  width?: number
  /** Height in pixels whatever it holds; it shrinks with the window. */
  height?: number
  /** Whether a press beside the dialog closes it. Leave it false where that would lose typed text. */
  closesOutside?: boolean
  /** Whether Escape closes the dialog. */
  closesOnEscape?: boolean
  /** Leaves the top bar in view and in reach. */
  belowTopBar?: boolean
}

export type DialogProps = Omit<DialogFrameProps, 'title'> & {
  title: ReactNode
  icon?: IconProps['icon']
  /** The words of the X button. */
  closeLabel: string
  /** Buttons at the bottom; the main action comes last. */
  foot?: ReactNode
  /** Controls between the title and the X; a field among them takes the room that the title leaves. */
  head?: ReactNode
  /** For a dialog that can't be closed now, or never by an X. */
  closeButton?: 'disabled' | 'none'
}

const focusable =
  'a[href], button:not(:disabled), input:not(:disabled), select:not(:disabled), textarea:not(:disabled), [tabindex]:not([tabindex="-1"])'

/** A window above the page without contents of its own; `Dialog` has a head and a foot. It needs a name. */
export function DialogFrame({
  onClose,
  width,
  height,
  closesOutside = false,
  closesOnEscape = true,
  belowTopBar,
  className,
  style,
  children,
  ...rest
}: DialogFrameProps) {
  const box = useRef<HTMLDivElement>(null)
  useLayer(box, { onClose, outside: closesOutside && 'backdrop', onEscape: closesOnEscape })
  useLayoutEffect(() => {
    const first = box.current?.querySelector<HTMLElement>('[data-autofocus]')
    ;(first ?? box.current)?.focus()
  }, [])
  useLayoutEffect(() => {
    // Where the control that had the focus is gone, the keyboard would leave the window with it. While she clicks from one
    // field into the next, none has it for a moment either.
    const isLost = () => document.activeElement === document.body
    if (isLost()) setTimeout(() => isLost() && box.current?.focus())
  })

  const keepFocus = (event: KeyboardEvent<HTMLDivElement>) => {
    if (event.key !== 'Tab' || !box.current?.contains(event.target as Node)) return
    const stops = [...box.current.querySelectorAll<HTMLElement>(focusable)].filter(
      (stop) => stop.tabIndex >= 0 && stop.checkVisibility(),
    )
    const from = document.activeElement
    const [edge, next] = event.shiftKey ? [stops[0], stops.at(-1)] : [stops.at(-1), stops[0]]
    if (from !== edge && !(event.shiftKey && from === box.current)) return
    event.preventDefault()
    next?.focus()
  }

  return createPortal(
    <div className={classes('scrim', belowTopBar && 'below-topbar')}>
      <div
        ref={box}
        className={classes('dialog', height !== undefined && 'dialog-tall', className)}
        style={{ ...(width && { maxWidth: width }), height, ...style }}
        role="dialog"
        aria-modal="true"
        tabIndex={-1}
        onKeyDown={keepFocus}
        {...layerMark}
        {...rest}
      >
        {children}
        <div className="message-place" data-message-place />
      </div>
    </div>,
    document.body,
  )
}

/** A window above the page. Draw it only while it is open: it takes the focus (the element marked
 * `data-autofocus`, else itself), keeps it, and gives it back when it goes. */
export function Dialog({
  title,
  icon,
  closeLabel,
  foot,
  head,
  closeButton,
  children,
  ...frame
}: DialogProps) {
  const id = useId()
  return (
    <DialogFrame aria-labelledby={id} {...frame}>
      <header className="dialog-head">
        {icon && <Icon icon={icon} />}
        <h3 id={id} className="dialog-title cut">
          {title}
        </h3>
        {head}
        {closeButton !== 'none' && (
          <IconButton label={closeLabel} onClick={frame.onClose} disabled={closeButton === 'disabled'}>
            <Icon icon={X} />
          </IconButton>
        )}
      </header>
      <div className="dialog-body">{children}</div>
      {foot && <footer className="dialog-foot">{foot}</footer>}
    </DialogFrame>
  )
}
