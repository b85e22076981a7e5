import { type RefObject, useEffect, useState } from 'react'

interface View {
  /** The box that scrolls the element; without it the window counts. */
  within?: RefObject<Element | null>
  /** How far off the element may still be, in pixels. */
  margin?: number
}

/** Whether an element is on the screen or about to be, so that only visible cards load their clips. */
export function useIsVisible(
  element: RefObject<Element | null>,
  { within, margin = 200 }: View = {},
): boolean {
  const [isVisible, setVisible] = useState(false)
  useEffect(() => {
    if (!element.current) return
    const observer = new IntersectionObserver(([entry]) => setVisible(entry?.isIntersecting ?? false), {
      root: within?.current,
      rootMargin: `${margin}px`,
    })
    observer.observe(element.current)
    return () => observer.disconnect()
  }, [element, within, margin])
  return isVisible
}
