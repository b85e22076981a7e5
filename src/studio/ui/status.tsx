import { CircleAlert, CircleCheck, Info, TriangleAlert } from 'lucide-react'
import type { ComponentProps, CSSProperties } from 'react'
import { classes } from './classes.ts'
import { Icon } from './icon.tsx'

export type BadgeProps = ComponentProps<'span'> & { tone?: 'accent' | 'ok' | 'warn' | 'error' | 'info' }

/** A short fact or state in one word; it cannot be pressed. */
export function Badge({ tone, className, ...rest }: BadgeProps) {
  return <span className={classes('badge', tone && `badge-${tone}`, className)} {...rest} />
}

/** A state that is also a button. */
export function Pill({ warn, className, ...rest }: ComponentProps<'button'> & { warn?: boolean }) {
  return <button type="button" className={classes('pill', warn && 'pill-warn', className)} {...rest} />
}

/** Green when on; always beside a word. */
export function Dot({ on, className, ...rest }: ComponentProps<'span'> & { on?: boolean }) {
  return <span className={classes('dot', on && 'is-on', className)} {...rest} />
}

export type ProgressProps = ComponentProps<'div'> & {
  /** 0 to 100. */
  value: number
  label: string
  tone?: 'ok' | 'error'
}

/** How far known work is; stage and percentage stand beside it in words. */
export function Progress({ value, label, tone, className, ...rest }: ProgressProps) {
  const percent = Math.min(100, Math.max(0, value))
  return (
    <div
      className={classes('progress', className)}
      role="progressbar"
      aria-label={label}
      aria-valuemin={0}
      aria-valuemax={100}
      aria-valuenow={Math.round(percent)}
      {...rest}
    >
      <span
        className={classes('progress-bar', tone && `is-${tone}`)}
        style={{ '--value': `${percent}%` } as CSSProperties}
      />
    </div>
  )
}

const noteIcons = { info: Info, ok: CircleCheck, warn: TriangleAlert, error: CircleAlert }

export type NoteProps = ComponentProps<'div'> & { tone?: keyof typeof noteIcons }

/** A message that stays beside what it is about. */
export function Note({ tone = 'info', className, children, ...rest }: NoteProps) {
  return (
    <div
      className={classes('note', tone !== 'info' && `note-${tone}`, className)}
      role={tone === 'error' ? 'alert' : undefined}
      {...rest}
    >
      <Icon icon={noteIcons[tone]} /> {children}
    </div>
  )
}

/** Work of unknown length. */
export function Spinner({ className, ...rest }: ComponentProps<'span'>) {
  return <span className={classes('spinner', className)} aria-hidden="true" {...rest} />
}

/** The place of a row that is being loaded. */
export function Skeleton({ className, ...rest }: ComponentProps<'span'>) {
  return <span className={classes('skeleton', className)} aria-hidden="true" {...rest} />
}
