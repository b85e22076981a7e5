import { expect, test } from 'vitest'
import type { ExportQuality } from '../../shared/index.ts'
import { videoEncoderArguments } from './encoder-arguments.ts'

test.each<[string, ExportQuality, string]>([
  [
    'h264_nvenc',
    '720p',
    '-c:v h264_nvenc -preset p2 -tune hq -rc vbr -cq 21 -b:v 5M -maxrate 8M -pix_fmt yuv420p',
  ],
  ['h264_qsv', '1080p', '-c:v h264_qsv -preset veryfast -global_quality 21 -pix_fmt nv12'],
  ['h264_amf', '1080p', '-c:v h264_amf -quality speed -pix_fmt yuv420p'],
  ['h264_videotoolbox', '2k', '-c:v h264_videotoolbox -b:v 16M -maxrate 24M -pix_fmt yuv420p -allow_sw 1'],
  ['libx264', '2k', '-c:v libx264 -preset superfast -crf 18 -pix_fmt yuv420p'],
  ['', '1080p', '-c:v libx264 -preset superfast -crf 20 -pix_fmt yuv420p'],
])('"%s" in %s', (encoder, quality, expected) => {
  expect(videoEncoderArguments(encoder, quality).join(' ')).toBe(expected)
})
