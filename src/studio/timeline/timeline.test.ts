/*
 * Checks the time code and the scale of the ruler against tables of numbers, including empty,
 * negative and invalid lengths.
 */
import { expect, it } from 'vitest'
import { listRulerTicks, resolveFitZoom, resolveLaneWidth } from './ruler-scale.ts'
import { formatTimecode } from './time-code.ts'

// 4.6 reads 4.5 because its fraction is stored just below 0.6 and tenths are cut, not rounded.
it.each([
  [4.6, '00:04.5'],
  [61.25, '01:01.2'],
  [59.96, '00:59.9'],
  [3600, '60:00.0'],
  [-3, '00:00.0'],
  [Number.NaN, '00:00.0'],
])('%d s reads %s', (sec, text) => {
  expect(formatTimecode(sec)).toBe(text)
})

it.each([
  [0, 28, 640, 5],
  [0, 120, 1296, 1],
  [30, 28, 992, 5],
  [30, 32, 1120, 2],
  [30, 70, 2336, 1],
])(
  'a video of %d s at %d px a second has a lane of %d px and a mark every %d s',
  (sec, zoom, width, step) => {
    expect(resolveLaneWidth(sec, zoom)).toBe(width)
    const ticks = listRulerTicks(width, zoom)
    expect(ticks[1]).toBe(step)
    // The last mark must lie less than one step before the lane's end: 640 px at 28 px a second is
    // about 22.9 s, so it must come after 17.9 s.
    expect(ticks.at(-1)).toBeGreaterThan(width / zoom - step)
  },
)

it.each([
  [1000, 30, 30],
  [1000, 2, 222],
  [1000, 300, 3],
  [0, 10, 65],
])('%d px show a video of %d s at %d px a second', (width, sec, zoom) => {
  expect(resolveFitZoom(width, sec)).toBe(zoom)
})
