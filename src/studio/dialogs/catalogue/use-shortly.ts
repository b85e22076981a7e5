import { useEffect, useState } from 'react'

/** A value that goes by itself so many milliseconds after it was last set. */
export function useShortly<Value>(ms: number): [value: Value | null, show: (value: Value | null) => void] {
  // In a box of its own, so that the same value set again starts the time anew.
  const [shown, setShown] = useState<{ value: Value | null }>({ value: null })
  useEffect(() => {
    if (shown.value === null) return
    const timer = setTimeout(() => setShown({ value: null }), ms)
    return () => clearTimeout(timer)
  }, [shown, ms])
  return [shown.value, (value) => setShown({ value })]
}
