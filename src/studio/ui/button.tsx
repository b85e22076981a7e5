import {
  type ComponentProps,
  type FocusEvent,
  type MouseEvent,
  type ReactNode,
  useEffect,
  useState,
} from 'react'
import { classes } from './classes.ts'
import { repeatMark } from './double-click.ts'
import { Spinner } from './status.tsx'

type Clicks = {
  /** Each click of a quick series counts, as with steps; else a double click is a single one. */
  repeats?: boolean
}

const clicksOf = ({ repeats, ...rest }: ComponentProps<'button'> & Clicks) => ({
  ...rest,
  ...(repeats && repeatMark),
})

export type ButtonProps = ComponentProps<'button'> &
  Clicks & {
    kind?: 'primary' | 'danger' | 'ghost' | 'dashed'
    size?: 'sm' | 'lg'
    wide?: boolean
    /** Shows a spinner before the words and takes no clicks. */
    busy?: boolean
  }

/**
 * A button that can't be used for now keeps the focus that it has; else the keyboard would begin anew at the top of the
 * page.
 */
function useFocusKept({ disabled, onClick, onFocus, onBlur }: ComponentProps<'button'>) {
  const [hasFocus, setFocus] = useState(false)
  const isHeld = Boolean(disabled) && hasFocus
  return {
    disabled: Boolean(disabled) && !hasFocus,
    'aria-disabled': isHeld || undefined,
    onClick: isHeld ? undefined : onClick,
    onFocus: (event: FocusEvent<HTMLButtonElement>) => {
      setFocus(true)
      onFocus?.(event)
    },
    onBlur: (event: FocusEvent<HTMLButtonElement>) => {
      setFocus(false)
      onBlur?.(event)
    },
  }
}

/** A button with words; its main variants are the accent, the stop button and the quiet one. */
export function Button({ kind, size, wide, busy, className, children, ...rest }: ButtonProps) {
  const clicks = clicksOf({ ...rest, disabled: rest.disabled || busy })
  const kept = useFocusKept(clicks)
  return (
    <button
      type="button"
      className={classes('btn', kind && `btn-${kind}`, size && `btn-${size}`, wide && 'btn-wide', className)}
      aria-busy={busy || undefined}
      {...clicks}
      {...kept}
    >
      {busy && <Spinner />}
      {children}
    </button>
  )
}

export type IconButtonProps = ComponentProps<'button'> &
  Clicks & {
    /** What the button does, for screen readers, and as tooltip unless `title` says more. */
    label: string
    size?: 'sm'
    danger?: boolean
  }

/** A square button that holds one icon and says in words what it does. */
export function IconButton({ label, size, danger, className, title, ...rest }: IconButtonProps) {
  return (
    <button
      type="button"
      className={classes('icon-btn', size && 'icon-btn-sm', danger && 'icon-btn-danger', className)}
      aria-label={label}
      title={title ?? label}
      {...clicksOf(rest)}
    />
  )
}

export type ArmedButtonProps = Omit<ButtonProps, 'onClick' | 'kind'> & {
  /** Runs at the second click, or at the first one when `confirm` is false. */
  onConfirm: (event: MouseEvent<HTMLButtonElement>) => void
  /** What the button shows while it waits for the second click. */
  armed: ReactNode
  armedTitle?: string
  confirm?: boolean
  /** How long it waits for the second click, in milliseconds. */
  armedFor?: number
  /** Looks while idle; armed it is always red. */
  kind?: ButtonProps['kind']
}

/** A button for what cannot be undone: the first click arms it, the second one acts. Give it a `key` that
 * changes with what it would act on, so that a change of subject disarms it. */
export function ArmedButton({
  onConfirm,
  armed,
  armedTitle,
  confirm = true,
  armedFor = 3500,
  kind,
  className,
  title,
  children,
  ...rest
}: ArmedButtonProps) {
  const [isArmed, setArmed] = useState(false)
  useEffect(() => {
    if (!isArmed) return
    const timer = setTimeout(() => setArmed(false), armedFor)
    return () => clearTimeout(timer)
  }, [isArmed, armedFor])
  return (
    <Button
      kind={isArmed ? 'danger' : kind}
      className={classes(isArmed && 'is-armed', className)}
      title={isArmed ? (armedTitle ?? title) : title}
      onClick={(event) => {
        if (confirm && !isArmed) return setArmed(true)
        setArmed(false)
        onConfirm(event)
      }}
      {...rest}
    >
      {isArmed ? armed : children}
    </Button>
  )
}
