import { useLumetraStore } from '../store/index.ts'

/** Does something in the article workspace and leaves the user where she is. */
export function inArticles<Answer>(work: () => Answer): Answer {
  const { inputSourceMode, setInputSourceMode } = useLumetraStore.getState()
  if (inputSourceMode === 'article') return work()
  setInputSourceMode('article')
  try {
    return work()
  } finally {
    setInputSourceMode(inputSourceMode)
  }
}
