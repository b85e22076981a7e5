import { afterEach, expect, test, vi } from 'vitest'
import { parseFfmpegTimeSeconds, renderProgress, unusableFfmpeg } from './ffmpeg-run.ts'

test.each([
  ['frame=9 time=00:01:02.50 x\rframe=10 time=00:02:00.00', 62.5],
  ['frame=0 time=N/A', undefined],
])('the time in "%s" is %s', (text, seconds) => {
  expect(parseFfmpegTimeSeconds(text)).toBe(seconds)
})

afterEach(() => vi.unstubAllGlobals())

test.each([
  ['linux', 'missing', '', 'Không tìm thấy ffmpeg.'],
  ['darwin', 'ended', "[AVFilterGraph @ 0x1] No such filter: 'drawtext'\nError", 'brew install ffmpeg-full'],
  ['darwin', 'ended', 'Invalid data found', undefined],
] as const)('on %s a run that %s with "%s" tells: %s', (platform, outcome, errorTail, advice) => {
  vi.stubGlobal('process', Object.create(process, { platform: { value: platform } }))
  const told = unusableFfmpeg({ outcome, code: null, stdout: Buffer.from(''), errorTail })?.message
  expect(told).toEqual(advice && expect.stringContaining(advice))
})

test.each([
  [90.5, 180, 10, { progress: 50, etaSeconds: 10 }],
  [0, 180, 10, { progress: 1 }],
  [9, 180, 10, { progress: 5 }],
  [200, 180, 10, { progress: 99, etaSeconds: 0 }],
])('%d of %d s after %d s of work', (done, expected, elapsed, figures) => {
  expect(renderProgress(done, expected, elapsed)).toEqual(figures)
})
