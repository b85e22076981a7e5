import { expect, test } from 'vitest'
import { parseFfmpegTimeSeconds, renderProgress } from './ffmpeg-run.ts'

test.each([
  ['frame=9 time=00:01:02.50 x\rframe=10 time=00:02:00.00', 62.5],
  ['frame=0 time=N/A', undefined],
])('the time in "%s" is %s', (text, seconds) => {
  expect(parseFfmpegTimeSeconds(text)).toBe(seconds)
})

test.each([
  [90.5, 180, 10, { progress: 50, etaSeconds: 10 }],
  [0, 180, 10, { progress: 1 }],
  [9, 180, 10, { progress: 5 }],
  [200, 180, 10, { progress: 99, etaSeconds: 0 }],
])('%d of %d s after %d s of work', (done, expected, elapsed, figures) => {
  expect(renderProgress(done, expected, elapsed)).toEqual(figures)
})
