/** Whether a press or click is the second one of a double click, or a later one. By then something else may stand under
 * the mouse, which nobody wanted to hit. */
export const isClickAgain = ({ detail }: { detail: number }): boolean => detail > 1

/** Marks a button for steps, which takes each click of a quick series. */
export const repeatMark = { 'data-repeats': '' }

/**
 * From now on every button and every box to tick acts at the first click only, so that a double click does no more than
 * a single one. Gives the end.
 */
export function startFirstClickRule(): () => void {
  const holdBack = (event: MouseEvent) => {
    if (!isClickAgain(event) || !(event.target instanceof Element)) return
    const control = event.target.closest('button, label')
    if (!control || control.hasAttribute('data-repeats')) return
    event.preventDefault()
    event.stopPropagation()
  }
  document.addEventListener('click', holdBack, true)
  return () => document.removeEventListener('click', holdBack, true)
}
