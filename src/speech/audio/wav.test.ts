import { mkdtempSync, rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { afterAll, expect, test } from 'vitest'
import { buildSpeedChain, getAccurateAudioDuration, measureWavPcmDuration } from './wav.ts'

const folder = mkdtempSync(join(tmpdir(), 'wav-'))
afterAll(() => rmSync(folder, { recursive: true }))

const BYTES_A_SECOND = 48_000
function chunk(name: string, content: Buffer, statedSize = content.length): Buffer {
  const size = Buffer.alloc(4)
  size.writeUInt32LE(statedSize)
  return Buffer.concat([Buffer.from(name), size, content, Buffer.alloc(content.length % 2)])
}
const format = Buffer.alloc(16)
format.writeUInt16LE(1, 0)
format.writeUInt32LE(BYTES_A_SECOND, 8)
const fmt = chunk('fmt ', format)
const sound = (seconds: number) => Buffer.alloc(seconds * BYTES_A_SECOND)
const wav = (...chunks: Buffer[]) => Buffer.concat([Buffer.from('RIFF....WAVE'), ...chunks])

test.each<[string, Buffer, number | undefined]>([
  ['a plain file', wav(fmt, chunk('data', sound(1.5))), 1.5],
  [
    'notes of odd length before the sound',
    wav(chunk('LIST', Buffer.alloc(7)), fmt, chunk('data', sound(2))),
    2,
  ],
  ['a streamed file, whose stated length is a placeholder', wav(fmt, chunk('data', sound(2), 0x7ffff000)), 2],
  [
    'sound followed by more chunks',
    wav(fmt, chunk('data', sound(1)), chunk('LIST', Buffer.alloc(BYTES_A_SECOND))),
    1,
  ],
  [
    'a long preface: everything after a plain header counts',
    wav(fmt, chunk('LIST', Buffer.alloc(4800 - 8)), chunk('data', sound(1))),
    1.1,
  ],
  ['a header without sound', wav(fmt, chunk('data', Buffer.alloc(0))), 0],
  ['another kind of file', Buffer.alloc(100, 'ID3'), undefined],
  ['a cut header', wav(fmt), undefined],
])('length of %s', (name, bytes, seconds) => {
  const file = join(folder, name.slice(0, 12))
  writeFileSync(file, bytes)
  expect(measureWavPcmDuration(file)).toBe(seconds)
})

test('a length is always answered', async () => {
  expect(await getAccurateAudioDuration(join(folder, 'missing.wav'))).toBe(2)
})

test.each([
  [1.005, 'aresample=48000'],
  [1.25, 'atempo=1.2500,aresample=48000'],
  [2.5, 'atempo=2.0000,aresample=48000'],
  [0.3, 'atempo=0.5000,aresample=48000'],
  [Number.NaN, 'aresample=48000'],
])('filters for speed %s', (speed, chain) => {
  expect(buildSpeedChain(speed)).toBe(chain)
})
