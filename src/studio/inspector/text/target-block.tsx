import type { ReactNode } from 'react'
import type { StageTarget } from '../../store/index.ts'
import { classes } from '../../ui/index.ts'
import { sectionOf } from '../stage-targets.ts'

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
