import { expect, it } from 'vitest'
import type { Scene } from '../../shared/index.ts'
import { buildSceneMetrics, findActiveMetric, resolveSeek, totalDurationOf } from './scene-times.ts'

const scenes = [4, 6.5, 0.5].map((measuredAudioSec, at) => ({ id: `s${at + 1}`, measuredAudioSec }) as Scene)
const metrics = buildSceneMetrics(scenes)

it('lays scenes end to end; none is shorter than 0.8 s', () => {
  expect(metrics.map(({ startSec, endSec }) => [startSec, endSec])).toEqual([
    [0, 4],
    [4, 10.5],
    [10.5, 11.3],
  ])
  expect(totalDurationOf(metrics)).toBe(11.3)
  expect(findActiveMetric(metrics, 's3')?.startSec).toBe(10.5)
  expect(findActiveMetric(metrics, 'gone')?.scene.id).toBe('s1')
})

it.each([
  [4, 4, 's2'],
  [3.999, 3.999, 's1'],
  [10.5, 10.5, 's3'],
  [99, 11.3, 's3'],
  [-2, 0, 's1'],
  [Number.NaN, 0, 's1'],
])('a seek to %d ends at %d in %s', (wished, timeSec, sceneId) => {
  expect(resolveSeek(metrics, wished)).toEqual({ timeSec, sceneId })
})

it('seeks nowhere in a project without scenes', () => {
  expect(resolveSeek([], 5)).toEqual({ timeSec: 0, sceneId: undefined })
  expect(totalDurationOf([])).toBe(0)
})
