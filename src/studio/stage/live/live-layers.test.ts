import { expect, it } from 'vitest'
import {
  isWordLit,
  resolveSubtitleFill,
  type SubtitleConfig,
  type SubtitleCue,
} from '../../../shared/index.ts'

it.each<[SubtitleConfig['mode'], number, string | undefined]>([
  ['broadcast_box', 0, 'rgba(9, 11, 16, 0.65)'],
  ['broadcast_box', 20, 'rgba(9, 11, 16, 0.2)'],
  ['broadcast_box', 90, 'rgba(9, 11, 16, 0.9)'],
  ['karaoke_word', 100, 'rgba(9, 11, 16, 1)'],
  ['phrase_pop', 0, undefined],
])('a subtitle box in %s at %d %% is %s', (mode, bgBoxOpacity, fill) => {
  expect(resolveSubtitleFill({ mode, bgBoxOpacity })).toBe(fill)
})

it('lights words as the voice reaches them', () => {
  const cue = { startSec: 4.04, words: [{ startSec: 4.04 }, { startSec: 5 }] } as SubtitleCue
  const lit = (timeSec: number, isPlaying: boolean) =>
    [0, 1].map((position) => isWordLit(cue, position, timeSec, isPlaying))
  expect(lit(4, true)).toEqual([false, false])
  expect(lit(4, false)).toEqual([true, false])
  expect(lit(4.985, true)).toEqual([true, true])
})
