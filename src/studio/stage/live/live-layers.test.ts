import { expect, it } from 'vitest'
import {
  isWordLit,
  resolveSubtitleFill,
  type SubtitleConfig,
  type SubtitleCue,
} from '../../../shared/index.ts'
import { resolveTickerOffset } from './ticker-motion.ts'
import { resolveDrift, resolveMarkOpacity } from './watermark-motion.ts'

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

it('scrolls the ticker with the play time', () => {
  const motion = { stageWidth: 540, textWidth: 800, speed: 77.5 }
  expect([0, 10, 1340 / 77.5].map((sec) => resolveTickerOffset(sec, motion))).toEqual([540, -235, 540])
})

it('lets marks drift between the edges at a bounded speed', () => {
  expect(resolveDrift('text', 0, 1)).toEqual({ across: 0, down: 0.35 })
  expect(resolveDrift('logo', 0, 1)).toEqual({ across: 0.5, down: 0.85 })
  expect(resolveDrift('text', 3, 10)).toEqual(resolveDrift('text', 3, 4))
  expect(resolveDrift('text', 3, 0)).toEqual(resolveDrift('text', 3, 1))
  expect(resolveDrift('text', 1 / 0.22, 1).across).toBeCloseTo(1)
  expect([0, undefined, 60].map(resolveMarkOpacity)).toEqual([0.1, 0.85, 0.6])
})
