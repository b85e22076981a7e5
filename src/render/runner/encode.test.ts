import { expect, test } from 'vitest'
import { encoderAttempts } from './encode.ts'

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
