import { expect, it } from 'vitest'
import { type ClipPlan, planBroll, resolveClipMoment, wrapSeekSec } from './clip-timing.ts'

it.each([
  [5, 10, 5],
  [12, 10, 2.15],
  [-2, 10, 0],
  [3, 0.2, 3],
  [Number.NaN, 10, 0],
])('a seek to %f s in a clip of %f s starts at %f s', (seek, length, start) => {
  expect(wrapSeekSec(seek, length)).toBeCloseTo(start, 9)
})

const slowed: ClipPlan = { kind: 'slowed', seekSec: 1, readSec: 4, slowdown: 1.25 }

it.each<[string, { inSec: number; outSec?: number }, number, ClipPlan]>([
  ['4 s for 5 s are slowed', { inSec: 1, outSec: 5 }, 20, slowed],
  ['3 s for 5 s repeat', { inSec: 1, outSec: 4 }, 20, { kind: 'loop', seekSec: 1 }],
  ['4.97 s are near enough', { inSec: 5.03 }, 10, { kind: 'straight', seekSec: 5.03, readSec: 5 }],
  ['an open stretch that ends too soon repeats', { inSec: 6 }, 10, { kind: 'loop', seekSec: 6 }],
  ['a very short clip repeats', { inSec: 0, outSec: 1.2 }, 1.2, { kind: 'loop', seekSec: 0 }],
])('clip under narration: %s', (_, { inSec, outSec = 0 }, primaryDuration, plan) => {
  expect(planBroll({ scene: { inSec, outSec }, primaryDuration }, 5)).toEqual(plan)
})

it.each<[string, ClipPlan, number, number, number]>([
  ['a slowed clip has shown its stretch when its scene ends', slowed, 5, 20, 5],
  ['a repeated clip begins again at its own beginning', { kind: 'loop', seekSec: 6 }, 5, 10, 1],
  ['a clip that ends early holds its last frame', { kind: 'straight', seekSec: 6, readSec: 4 }, 4, 10, 9.96],
  ['a clip of unknown length plays on', { kind: 'loop', seekSec: 6 }, 5, Number.NaN, 11],
])('%s', (_, plan, offsetSec, clipSec, momentSec) => {
  expect(resolveClipMoment(plan, offsetSec, clipSec)).toBeCloseTo(momentSec, 9)
})
