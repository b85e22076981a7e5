import { expect, test } from 'vitest'
import { musicShareAt, planMusicSegments } from '../../shared/index.ts'
import { segmentFilters, wholeVideoFilters } from './music-segments.ts'

const time = (startSec: number, durSec: number, muteBgm: boolean) => ({
  startSec,
  durSec,
  muteBgm,
  transitionSec: 0,
})

test('music makes room for a clip that speaks, with soft edges', () => {
  const scenes = [
    time(0, 3, false),
    time(3, 5, false),
    time(8, 4, true),
    time(12, 0.001, false),
    time(12, 8, false),
  ]
  const segments = planMusicSegments(scenes, 20)
  expect(segments.map(({ startSec, endSec, muteBgm }) => [startSec, endSec, muteBgm])).toEqual([
    [0, 8, false],
    [8, 12, true],
    [12, 20, false],
  ])
  const texts = segments.map((_, index) => segmentFilters(segments, index, -18).join(','))
  expect(texts[0]).toContain('volume=-18.0dB,afade=t=in:st=0:d=0.350,afade=t=out:st=7.550:d=0.450')
  expect(texts[1]).toBe('atrim=start=8.000:end=12.000,asetpts=PTS-STARTPTS,volume=0')
  expect(texts[2]).toContain('afade=t=in:st=0:d=0.350,afade=t=out:st=7.000:d=1.000')
  const shares = [0, 0.175, 4, 7.775, 9, 12.175, 15, 19.5, 20].map((sec) => musicShareAt(segments, sec))
  expect(shares.map((share) => Number(share.toFixed(3)))).toEqual([0, 0.5, 1, 0.5, 0, 0.5, 1, 0.5, 0])
})

test.each([
  [10, 'd=0.350', 'st=9.000:d=1.000'],
  [1, 'd=0.200', 'st=0.200:d=0.800'],
])('music through a video of %f s fades in and out', (totalSec, fadeIn, fadeOut) => {
  const text = wholeVideoFilters(totalSec, -18).join(',')
  expect(text).toContain(`afade=t=in:st=0:${fadeIn}`)
  expect(text).toContain(`afade=t=out:${fadeOut}`)
})
