import { CircleAlert, CircleCheck, Info, X } from 'lucide-react'
import type { ComponentProps, ReactNode } from 'react'
import { IconButton } from './button.tsx'
import { classes } from './classes.ts'
import { Icon } from './icon.tsx'

const toastIcons = { info: Info, ok: CircleCheck, error: CircleAlert }

export type ToastProps = Omit<ComponentProps<'div'>, 'title'> & {
  tone?: keyof typeof toastIcons
  title: ReactNode
  closeLabel: string
  onClose: () => void
}

/** A short message over the page; a failure also keeps its message beside the thing that failed. */
export function Toast({
  tone = 'info',
  title,
  closeLabel,
  onClose,
  className,
  children,
  ...rest
}: ToastProps) {
  return (
    <div
      className={classes('toast', tone !== 'info' && `toast-${tone}`, className)}
      role={tone === 'error' ? 'alert' : 'status'}
      {...rest}
    >
      <Icon icon={toastIcons[tone]} />
      <span className="toast-title">{title}</span>
      <IconButton size="sm" label={closeLabel} onClick={onClose}>
        <Icon icon={X} />
      </IconButton>
      <span className="toast-text">{children}</span>
    </div>
  )
}
