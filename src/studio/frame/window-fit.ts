import { useLumetraStore } from '../store/index.ts'

const NARROW = '(max-width: 1199px)'
const LOW = '(max-height: 639px)'

/** Tells the studio what the window has no room for, now and whenever its size changes; answers the end of it. */
export function startWindowFit(): () => void {
  const queries = [NARROW, LOW].map((query) => matchMedia(query))
  const tellFit = () => {
    const [isNarrow = false, isLow = false] = queries.map(({ matches }) => matches)
    useLumetraStore.getState().setWindowFit({ isNarrow, isLow })
  }
  tellFit()
  for (const query of queries) query.addEventListener('change', tellFit)
  return () => {
    for (const query of queries) query.removeEventListener('change', tellFit)
  }
}
