import { mkdtempSync, rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { basename, join } from 'node:path'
import { afterEach, beforeEach, expect, test } from 'vitest'
import { encoderAttempts } from './encode.ts'
import { parseFfmpegTimeSeconds, renderProgress } from './ffmpeg-run.ts'
import { RenderState } from './run-state.ts'

let folder: string
beforeEach(() => {
  folder = mkdtempSync(join(tmpdir(), 'run-state-'))
})
afterEach(() => rmSync(folder, { recursive: true }))

test.each([
  ['a/b:c', 'a_b_c.mp4'],
  ['///', '_.mp4'],
  ['', 'Video_Lumetra.mp4'],
  ['Con', '_Con.mp4'],
  [`${'x'.repeat(55)}😀`, `${'x'.repeat(55)}.mp4`],
])('a video with the title "%s" is called %s', (title, name) => {
  expect(basename(new RenderState().reserveUniqueMp4Path(folder, title))).toBe(name)
})

test('no two exports get the same name, in whatever letters, until it is given back', () => {
  const state = new RenderState()
  const reserve = (title: string) => basename(state.reserveUniqueMp4Path(folder, title))
  writeFileSync(join(folder, 'Tin.mp4'), '')
  expect([reserve('Tin'), reserve('TIN_1'), reserve('Tin')]).toEqual([
    'Tin_1.mp4',
    'TIN_1_1.mp4',
    'Tin_2.mp4',
  ])
  state.releaseReservedMp4Path(join(folder, 'TIN_1.MP4'))
  expect(reserve('Tin')).toBe('Tin_1.mp4')
})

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

test.each<[string, boolean, boolean | undefined, string]>([
  ['h264_nvenc', true, undefined, 'h264_nvenc+cuda h264_nvenc libx264'],
  ['h264_nvenc', true, false, 'h264_nvenc libx264'],
  ['h264_qsv', false, undefined, 'h264_qsv libx264'],
  ['libx264', false, undefined, 'libx264'],
])(
  'with %s (decoding: %s, wished: %s) the attempts are %s',
  (bestEncoder, hwDecodeSupported, wish, names) => {
    const attempts = encoderAttempts({ bestEncoder, hwDecodeSupported }, wish)
    expect(
      attempts.map(({ encoder, hwDecodeCuda }) => encoder + (hwDecodeCuda ? '+cuda' : '')).join(' '),
    ).toBe(names)
  },
)
