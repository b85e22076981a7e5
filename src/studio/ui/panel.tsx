import type { ComponentProps, ReactNode } from 'react'
import { classes } from './classes.ts'
import { Icon, type IconProps } from './icon.tsx'

/** A column beside the stage: head, body that scrolls, foot that stays. */
export function Panel({ side, className, ...rest }: ComponentProps<'aside'> & { side: 'left' | 'right' }) {
  return <aside className={classes('panel', `panel-${side}`, className)} {...rest} />
}

/** A collapsed panel: a narrow column of icon buttons. */
export function Rail({ side, className, ...rest }: ComponentProps<'aside'> & { side: 'left' | 'right' }) {
  return <aside className={classes('panel', `panel-${side}`, 'rail', className)} {...rest} />
}

export type PanelHeadProps = Omit<ComponentProps<'div'>, 'title'> & {
  icon?: IconProps['icon']
  title: ReactNode
}

/** The title of a panel with its few quiet buttons. */
export function PanelHead({ icon, title, className, children, ...rest }: PanelHeadProps) {
  return (
    <div className={classes('panel-head', className)} {...rest}>
      <h2 className="panel-title">
        {icon && <Icon icon={icon} />}{' '}
        {typeof title === 'string' ? <span className="cut">{title}</span> : title}
      </h2>
      {children}
    </div>
  )
}

/** The part of a panel that scrolls. */
export function PanelBody({ className, ...rest }: ComponentProps<'div'>) {
  return <div className={classes('panel-body', className)} {...rest} />
}

/** The part of a panel that stays, with its main action. */
export function PanelFoot({ className, ...rest }: ComponentProps<'footer'>) {
  return <footer className={classes('panel-foot', className)} {...rest} />
}

/** A line of small controls; it scrolls sideways when it is too long. */
export function Toolbar({ label, className, ...rest }: ComponentProps<'div'> & { label: string }) {
  return <div className={classes('toolbar', className)} role="toolbar" aria-label={label} {...rest} />
}

/** Controls of a toolbar that belong together. */
export function ToolbarGroup({ className, ...rest }: ComponentProps<'div'>) {
  return <div className={classes('toolbar-group', className)} {...rest} />
}

/** The short upright line between two groups. */
export function Divider() {
  return <span className="divider" />
}
