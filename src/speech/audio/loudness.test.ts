import { mkdtempSync, rmSync, statSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { afterAll, expect, test } from 'vitest'
import { runChild } from '../../host/index.ts'
import { evenLoudness } from './loudness.ts'
import { measureWavPcmDuration } from './wav.ts'

const folder = mkdtempSync(join(tmpdir(), 'lumetra-loudness-'))
afterAll(() => rmSync(folder, { recursive: true }))

async function loudnessOf(path: string): Promise<number> {
  const { errorTail } = await runChild('ffmpeg', [
    '-nostats',
    '-i',
    path,
    '-af',
    'ebur128',
    '-f',
    'null',
    '-',
  ])
  return Number(/I:\s+(-?[\d.]+) LUFS/.exec(errorTail.slice(errorTail.lastIndexOf('Summary')))?.[1])
}

test.each([-30, 0])('a voice at %d dB gets the loudness of all narrations, once', async (gain) => {
  const path = join(folder, `voice${gain}.wav`)
  const voice = `sine=f=200:r=24000:d=4,tremolo=f=4:d=0.9,volume=${gain + 12}dB`
  await runChild('ffmpeg', ['-v', 'error', '-f', 'lavfi', '-i', voice, path])
  const length = measureWavPcmDuration(path)
  await evenLoudness(path)
  expect(Math.abs((await loudnessOf(path)) + 16)).toBeLessThan(1)
  expect(measureWavPcmDuration(path)).toBe(length)
  const { mtimeMs } = statSync(path)
  await evenLoudness(path)
  expect(statSync(path).mtimeMs).toBe(mtimeMs)
})
