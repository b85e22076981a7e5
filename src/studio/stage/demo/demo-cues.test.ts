import { expect, it } from 'vitest'
import type { SubtitleCue } from '../../../shared/index.ts'
import { findActiveDemoCue, resolveDemoPhase } from './demo-cues.ts'

const cue = (sceneId: string, startSec: number, endSec: number) =>
  ({ sceneId, startSec, endSec }) as SubtitleCue
const cues = [cue('a', 1, 2), cue('b', 2.05, 3)]

it.each([
  [0.95, undefined],
  [0.96, 'a'],
  [2.1, 'a'],
  [2.14, 'a'],
  [2.15, 'b'],
  [3.15, undefined],
])('at %f s the line of %s shows', (timeSec, sceneId) => {
  expect(findActiveDemoCue(cues, timeSec)?.sceneId).toBe(sceneId)
  expect(findActiveDemoCue(undefined, timeSec)).toBeUndefined()
})

it.each([
  ['video', 'b', 'hook'],
  ['article', 'a', 'hook'],
  ['article', 'demo-a-1', 'hook'],
  ['article', 'b', 'body'],
] as const)('in the %s film a line of %s stands as in a %s', (mode, sceneId, phase) => {
  expect(resolveDemoPhase(mode, { sceneId }, cues)).toBe(phase)
})
