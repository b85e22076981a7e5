/** Whether a press or click is the second one of a double click, or a later one. By then something else may stand under
 * the mouse, which nobody wanted to hit. */
export const isClickAgain = ({ detail }: { detail: number }): boolean => detail > 1

/** Marks a button for steps, which takes each click of a quick series. */
export const repeatMark = { 'data-repeats': '' }

/**
 * From now on only the first click of a double click acts, so that it does no more than a single one. Buttons for steps
 * and players take all. Gives the end.
 */
export function startFirstClickRule(): () => void {
  const holdBack = (event: MouseEvent) => {
    if (!isClickAgain(event) || !(event.target instanceof Element)) return
    if (event.target.closest('[data-repeats], video[controls]')) return
    event.preventDefault()
    event.stopPropagation()
  }
  document.addEventListener('click', holdBack, true)
  return () => document.removeEventListener('click', holdBack, true)
}
