import { expect, it } from 'vitest'
import { timeFirstClip, timeSecondClip } from './clip-timings.ts'

/** A scene from 10 to 15 s that shows a clip from 1 to 5 s. */
const scene = { startSec: 10, endSec: 15, inSec: 1, outSec: 5, isSoundbite: false }
const CLIP_SEC = 12

it('shows a clip at the speed and at the moments of the MP4', () => {
  const slowed = timeFirstClip(scene)
  expect([10, 12.5, 15].map((sec) => slowed.timeAt(sec, CLIP_SEC))).toEqual([1, 3, 5])
  expect(slowed.runOf(CLIP_SEC)).toEqual({ speed: 0.8, loops: false })

  const shared = timeFirstClip({ ...scene, sliceInSec: 9 })
  expect([10, 14].map((sec) => shared.timeAt(sec, CLIP_SEC))).toEqual([9, 1])
  expect(shared.runOf(CLIP_SEC)).toEqual({ speed: 1, loops: true })

  const endsEarly = timeFirstClip({ ...scene, outSec: 0, seenSec: 3 })
  expect([10, 13].map((sec) => endsEarly.timeAt(sec, CLIP_SEC))).toEqual([1, 1])

  const soundbite = timeFirstClip({ ...scene, isSoundbite: true })
  expect([10, 15].map((sec) => soundbite.timeAt(sec, CLIP_SEC))).toEqual([1, 5])
})

it('lets the second half of a split play on by itself', () => {
  const second = timeSecondClip({ ...scene, inSec: scene.inSec + 2.5 })
  expect([10, 15, 20].map((sec) => second.timeAt(sec, CLIP_SEC))).toEqual([3.5, 8.5, 1.5])
})
