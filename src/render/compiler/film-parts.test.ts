import { expect, test } from 'vitest'
import type { Scene } from '../../shared/index.ts'
import { getTemplateById } from '../../shared/index.ts'
import { countFrames, cutFilm, joinPart } from './film-parts.ts'
import { FilterGraph } from './filter-graph.ts'
import { planTimeline } from './scene-timing.ts'

const timelineOf = (lengths: number[]) =>
  planTimeline(
    lengths.map((estimatedDurationSec) => ({ scene: { estimatedDurationSec } as Scene, overlayPngPath: '' })),
    getTemplateById('news_60giay'),
  )

test('parts begin just behind the cross-fades, which keep the names that they have in the whole film', () => {
  const timeline = timelineOf([2, 2.37, 2.74, 2.11])
  const parts = cutFilm(timeline, 4)
  expect(countFrames(timeline)).toBe(276)
  expect(parts.map(({ startFrame }) => startFrame)).toEqual([0, 69, 140, 222])
  expect(parts.at(-1)!.endFrame).toBe(276)
  const fades = parts.slice(0, 3).map((part) => {
    const graph = new FilterGraph()
    joinPart(graph, ['a', 'b'], timeline, part, 'film')
    const [, length] = /\[b\]trim=start_frame=0:end_frame=(\d+)/.exec(graph.lines.join('\n'))!
    return [part.endFrame - Number(length), /transition=(\w+)/.exec(graph.lines.join('\n'))![1]]
  })
  expect(fades).toEqual([
    [60, 'fade'],
    [131, 'zoomin'],
    [213, 'smoothleft'],
  ])
})

test.each<[string, number[], number, (scene: number) => boolean, number[]]>([
  ['two scenes of many are one part', Array(5).fill(1.7), 1, () => false, [0, 111, 213]],
  ['a long scene is cut anywhere', [40], 4, () => true, [0, 300, 600, 900]],
  ['but not when it can’t be entered', [40], 4, () => false, [0]],
  ['a long film has parts of some 12 s', Array(10).fill(6), 1, () => false, [0, 369, 729, 1089, 1449]],
  ['an entry is a whole number of milliseconds away', [2, 20], 3, (scene) => scene === 1, [0, 219, 441]],
])('%s', (_name, lengths, atOnce, canEnter, begins) => {
  const parts = cutFilm(timelineOf(lengths), atOnce, canEnter)
  expect(parts.map(({ startFrame }) => startFrame)).toEqual(begins)
  for (const { firstScene, lastScene } of parts) expect(lastScene - firstScene).toBeLessThan(3)
})
