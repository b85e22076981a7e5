import { ChevronDown } from 'lucide-react'
import { type ComponentProps, type ReactNode, useState } from 'react'
import { classes } from './classes.ts'
import { Icon, type IconProps } from './icon.tsx'

/** A thing that can be chosen. */
export function Card({ pressed, className, ...rest }: ComponentProps<'button'> & { pressed?: boolean }) {
  return <button type="button" className={classes('card', className)} aria-pressed={pressed} {...rest} />
}

export type SectionProps = Omit<ComponentProps<'section'>, 'title'> & {
  /** Marks the section that belongs to what was picked on the stage. */
  target?: boolean
}

/** A part of a panel, with one rule below it. */
export function Section({ target, className, ...rest }: SectionProps) {
  return <section className={classes('section', target && 'is-target', className)} {...rest} />
}

export type FoldProps = {
  icon?: IconProps['icon']
  heading: ReactNode
  /** Whether it is open; left out, it keeps that to itself and begins closed. */
  open?: boolean
  onToggle?: (open: boolean) => void
  /** What a click on the head does: a word at its end, and its tooltip. */
  does?: readonly [word: string, title: string]
  /** For fine tuning, which stays out of the way until it is wanted. */
  quiet?: boolean
  children: ReactNode
}

/** A heading that shows and hides what follows it; the whole of it is the button. A closed one draws no contents. */
export function Fold({ icon, heading, open, onToggle, does, quiet, children }: FoldProps) {
  const [isOwnOpen, setOwnOpen] = useState(false)
  const isOpen = open ?? isOwnOpen
  const toggle = onToggle ?? setOwnOpen
  return (
    <>
      <button
        type="button"
        className={classes('section-head', quiet && 'is-quiet')}
        aria-expanded={isOpen}
        title={does?.[1]}
        onClick={() => toggle(!isOpen)}
      >
        {icon && <Icon icon={icon} />} {heading} {does && <span className="hint push">{does[0]}</span>}
        <Icon icon={ChevronDown} className="chevron" />
      </button>
      {isOpen && children}
    </>
  )
}

/** A section that opens and closes. */
export function FoldingSection({
  icon,
  heading,
  open,
  onToggle,
  does,
  children,
  ...rest
}: Omit<SectionProps, 'onToggle'> & FoldProps) {
  return (
    <Section {...rest}>
      <Fold {...{ icon, heading, open, onToggle, does }}>
        <div className="section-body">{children}</div>
      </Fold>
    </Section>
  )
}

/** One line of a list. */
export function Row({
  selected,
  off,
  className,
  ...rest
}: ComponentProps<'div'> & { selected?: boolean; off?: boolean }) {
  // biome-ignore lint/a11y/useAriaPropsSupportedByRole: the list that holds it gives the role
  return <div className={classes('row', off && 'is-off', className)} aria-selected={selected} {...rest} />
}

type EmptyProps = { icon: IconProps['icon']; heading: ReactNode; children?: ReactNode; className?: string }

/** What stands in a place without contents: an icon, the next step, at most one line of help.
 * With `onClick` the whole box is the button. */
export function Empty({
  icon,
  heading,
  children,
  className,
  onClick,
  over,
}: EmptyProps & { onClick?: () => void /** Files are being dragged over it. */; over?: boolean }) {
  const contents = (
    <>
      <Icon icon={icon} />
      <span className="empty-title">{heading}</span>
      {children && <span>{children}</span>}
    </>
  )
  if (!onClick && !over) return <div className={classes('empty', className)}>{contents}</div>
  const look = classes('drop-zone empty', over && 'is-over', className)
  if (!onClick) return <div className={look}>{contents}</div>
  return (
    <button type="button" className={look} onClick={onClick}>
      {contents}
    </button>
  )
}
