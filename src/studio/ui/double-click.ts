import type { MouseEvent, MouseEventHandler } from 'react'

/** Whether a press or click is the second one of a double click, or a later one. By then something else may stand under
 * the mouse, which nobody wanted to hit. */
export const isClickAgain = ({ detail }: { detail: number }): boolean => detail > 1

/** Acts at the first click only, so that a double click does no more than a single one. */
export const onFirstClick = <Target extends Element>(
  act: MouseEventHandler<Target> | undefined,
): MouseEventHandler<Target> | undefined =>
  act &&
  ((event: MouseEvent<Target>) => {
    if (isClickAgain(event)) event.stopPropagation()
    else act(event)
  })
