import type { ReactNode } from 'react'
import type { StageTarget } from '../store/index.ts'
import { classes } from '../ui/index.ts'

/** Marks the sections that a target leads to; the first one in the panel is scrolled to. */
export const sectionOf = (...targets: StageTarget[]) => ({ 'data-stage-section': targets.join(' ') })

/** Marks the field that gets the focus when its target is picked. */
export const fieldOf = (target: StageTarget) => ({ 'data-stage-field': target })

/** What was just picked on the stage. */
export type Marked = { marked: StageTarget | null }

/** The part of a section that one target of the stage leads to. */
export function TargetBlock({
  target,
  marked,
  children,
}: Marked & { target: StageTarget; children: ReactNode }) {
  return (
    <div className={classes('stack target-block', target === marked && 'is-target')} {...sectionOf(target)}>
      {children}
    </div>
  )
}
