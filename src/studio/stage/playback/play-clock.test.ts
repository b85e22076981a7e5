import { expect, it } from 'vitest'
import type { Scene } from '../../../shared/index.ts'
import { buildSceneMetrics } from '../scene-times.ts'
import { resolvePlayStart } from './play-clock.ts'

const metrics = buildSceneMetrics(['a', 'b', 'c'].map((id) => ({ id, measuredAudioSec: 4 }) as Scene))

it.each([
  ['at the playhead inside of the scene that is shown', 'b', 5, 5],
  ['where the shown scene begins when the playhead stands in another one', 'b', 1, 4],
  ['from the beginning after the end', 'c', 12, 0],
  ['with the shown scene after the film was made shorter', 'a', 15, 0],
])('playing begins %s', (_where, selectedSceneId, playTimeSec, startSec) => {
  expect(resolvePlayStart(metrics, selectedSceneId, playTimeSec)).toBe(startSec)
})
