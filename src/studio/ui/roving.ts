import type { KeyboardEvent } from 'react'

const steps: Record<string, (at: number, count: number) => number> = {
  ArrowRight: (at, count) => (at + 1) % count,
  ArrowDown: (at, count) => (at + 1) % count,
  ArrowLeft: (at, count) => (at - 1 + count) % count,
  ArrowUp: (at, count) => (at - 1 + count) % count,
  Home: () => 0,
  End: (_, count) => count - 1,
}

/** Moves the focus with arrow keys, Home and End among the enabled elements that match `selector`.
 * Answers the element that got the focus, or null when the key means something else. */
export function moveFocus(event: KeyboardEvent<HTMLElement>, selector: string): HTMLElement | null {
  const step = steps[event.key]
  if (!step || event.ctrlKey || event.altKey || event.metaKey) return null
  const items = [...event.currentTarget.querySelectorAll<HTMLElement>(selector)].filter(
    (item) => !item.matches(':disabled'),
  )
  if (!items.length) return null
  const at = items.indexOf(document.activeElement as HTMLElement)
  const next =
    at < 0
      ? items[event.key === 'ArrowUp' || event.key === 'End' ? items.length - 1 : 0]
      : items[step(at, items.length)]
  event.preventDefault()
  event.stopPropagation()
  next?.focus()
  return next ?? null
}
