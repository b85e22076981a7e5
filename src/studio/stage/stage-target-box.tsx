import type { ComponentProps } from 'react'
import { type StageTarget, useLumetraStore } from '../store/index.ts'
import { classes } from '../ui/index.ts'
import { useStageClicks } from './use-stage-clicks.ts'

/** Something on the stage that a click opens in the inspector; while the video plays it lets the mouse through. */
export function StageTargetBox({
  target,
  className,
  title,
  ...rest
}: ComponentProps<'div'> & { target: StageTarget }) {
  const isPlaying = useLumetraStore((studio) => studio.isPlaying)
  const takesClicks = useStageClicks()
  const isSelected = useLumetraStore((studio) => studio.selectedStageTarget === target)
  const selectStageTarget = useLumetraStore((studio) => studio.selectStageTarget)
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions lint/a11y/useKeyWithClickEvents: the inspector's tabs lead to the same fields
    <div
      className={classes('stage-target', isSelected && 'is-selected', className)}
      data-stage-target={target}
      inert={isPlaying || !takesClicks}
      title={title}
      onClick={(event) => {
        event.stopPropagation()
        selectStageTarget(target)
      }}
      {...rest}
    />
  )
}
