import {
  type ComponentProps,
  type ReactElement,
  type ReactNode,
  type RefObject,
  useEffect,
  useRef,
  useState,
} from 'react'
import { classes } from './classes.ts'
import { Icon, type IconProps } from './icon.tsx'
import { Popover } from './popover.tsx'
import { moveFocus } from './roving.ts'

export type MenuProps = {
  label: string
  anchor: RefObject<HTMLElement | null>
  onClose: () => void
  align?: 'start' | 'end'
  children: ReactNode
}

const items = '[role^=menuitem]'

/** A list of actions beside the button that opened it. Draw it only while it is open; it takes the focus, moves
 * it with arrow keys and closes after a choice. */
export function Menu({ label, anchor, onClose, align, children }: MenuProps) {
  const list = useRef<HTMLDivElement>(null)
  useEffect(() => {
    const current = list.current?.querySelector<HTMLElement>('[aria-checked="true"]')
    const first = [...(list.current?.querySelectorAll<HTMLElement>(items) ?? [])].find(
      (item) => !item.matches(':disabled'),
    )
    ;(current ?? first)?.focus()
  }, [])
  return (
    <Popover anchor={anchor} onClose={onClose} align={align}>
      <div
        ref={list}
        className="menu"
        role="menu"
        aria-label={label}
        tabIndex={-1}
        onKeyDown={(event) => {
          if (event.key === 'Tab') onClose()
          else moveFocus(event, items)
        }}
        onClick={(event) => {
          if (event.target instanceof Element && event.target.closest(items)) onClose()
        }}
      >
        {children}
      </div>
    </Popover>
  )
}

export type MenuItemProps = ComponentProps<'button'> & {
  icon?: IconProps['icon']
  danger?: boolean
  /** Makes it one of several values instead of an action. */
  checked?: boolean
  /** Its key, shown at the right. */
  shortcut?: string
}

/** One action of a menu. */
export function MenuItem({ icon, danger, checked, shortcut, className, children, ...rest }: MenuItemProps) {
  return (
    // biome-ignore lint/a11y/useAriaPropsSupportedByRole: only the radio role gets the attribute
    <button
      type="button"
      role={checked === undefined ? 'menuitem' : 'menuitemradio'}
      aria-checked={checked}
      className={classes('menu-item', danger && 'menu-item-danger', className)}
      {...rest}
    >
      {icon && <Icon icon={icon} />} {children}
      {shortcut && <span className="hint push">{shortcut}</span>}
    </button>
  )
}

/** The line between two groups of a menu. */
export function MenuRule() {
  return <hr className="menu-rule" />
}

/** A button together with its menu: `trigger` draws the button from the attributes that it must pass on. */
export function MenuButton({
  trigger,
  ...menu
}: Omit<MenuProps, 'anchor' | 'onClose'> & {
  trigger: (
    props: Pick<ComponentProps<'button'>, 'ref' | 'onClick' | 'aria-haspopup' | 'aria-expanded'>,
  ) => ReactElement
}) {
  const [isOpen, setOpen] = useState(false)
  const anchor = useRef<HTMLButtonElement>(null)
  return (
    <>
      {trigger({
        ref: anchor,
        onClick: () => setOpen(!isOpen),
        'aria-haspopup': 'menu',
        'aria-expanded': isOpen,
      })}
      {isOpen && <Menu {...menu} anchor={anchor} onClose={() => setOpen(false)} />}
    </>
  )
}
