import { useLumetraStore } from '../store/index.ts'

/**
 * Has the narrations read again that a change of pronunciation touches, and answers how many of the open project
 * there are. Those that are being read at this moment still arrive in the old pronunciation; they are judged then.
 */
export function markStaleNarrations(matches: (narration: string) => boolean): number {
  const { isSynthesizing, markScenesAudioStaleByMatcher } = useLumetraStore.getState()
  if (isSynthesizing) {
    const end = useLumetraStore.subscribe((studio) => {
      if (studio.isSynthesizing) return
      end()
      studio.markScenesAudioStaleByMatcher(matches)
    })
  }
  return markScenesAudioStaleByMatcher(matches)
}
