import { type StudioState, useLumetraStore } from '../store/index.ts'
import { linesBeingVoiced } from './small-work.ts'

const voicingOf = (studio: StudioState): string[] => [
  ...(studio.isSynthesizing ? ['all'] : []),
  ...linesBeingVoiced(studio),
]

/**
 * Has the narrations read again that a change of pronunciation touches, and answers how many of the open project
 * there are. Those that are being read at this moment still arrive in the old pronunciation; they are judged then.
 */
export function markStaleNarrations(matches: (narration: string) => boolean): number {
  const { getState, subscribe } = useLumetraStore
  let underWay = voicingOf(getState())
  if (underWay.length) {
    const end = subscribe((studio) => {
      const now = voicingOf(studio)
      const left = underWay.filter((one) => now.includes(one))
      if (left.length === underWay.length) return
      underWay = left
      if (!left.length) end()
      studio.markScenesAudioStaleByMatcher(matches)
    })
  }
  return getState().markScenesAudioStaleByMatcher(matches)
}
