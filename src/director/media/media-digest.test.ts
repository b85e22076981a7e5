import { spawnSync } from 'node:child_process'
import { existsSync, mkdtempSync, rmSync, statSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { afterAll, beforeAll, expect, test, vi } from 'vitest'
import { makeTestClip } from '../../../test/fakes/clip.ts'
import { getFfmpegPath } from '../../host/index.ts'
import { createAssetThumbnailBase64 } from '../../intake/index.ts'
import { extractVideoMultimodalAnalysisBundle, formatMmSs, keyframeTimes } from './media-digest.ts'

// Other programs may keep the machine busy.
vi.setConfig({ testTimeout: 60_000 })

let folder: string
const made: string[] = []

beforeAll(() => {
  folder = mkdtempSync(join(tmpdir(), 'lm-clips-'))
})
afterAll(() => {
  for (const path of [folder, ...made]) rmSync(path, { recursive: true, force: true })
})

/** Width and height of a JPEG, by ffmpeg's own reading. */
function sizeOf(base64: string): string | undefined {
  const { stderr } = spawnSync(getFfmpegPath(), ['-i', '-'], { input: Buffer.from(base64, 'base64') })
  return /(\d{3,4}x\d{3,4})/.exec(String(stderr))?.[1]
}

test('a clip is seen and heard', async () => {
  const asset = makeTestClip(folder, 'Nguyễn Văn "A"', 10, true)
  const { keyframes, audio, durationSec } = await extractVideoMultimodalAnalysisBundle(asset, made)
  expect(keyframes.map(({ label }) => label)).toEqual([
    '[00:01 / 10.0s]',
    '[00:04 / 10.0s]',
    '[00:06 / 10.0s]',
    '[00:09 / 10.0s]',
  ])
  expect(new Set(keyframes.map(({ base64 }) => base64)).size).toBe(4)
  expect(sizeOf(keyframes[0]!.base64)).toBe('640x360')
  expect(audio).toMatchObject({ mimeType: 'audio/mp3', durationSec: 10 })
  expect(durationSec).toBe(10)
  expect(sizeOf((await createAssetThumbnailBase64(asset, made))!)).toBe('320x180')
  expect(made.length).toBeGreaterThanOrEqual(6)
  const modes = made.map((path) => statSync(path).mode & 0o777)
  expect(new Set(modes), 'nobody else can look at them').toEqual(new Set([0o600]))
})

test('what a clip lacks is missing, and nothing fails', async () => {
  const silent = await extractVideoMultimodalAnalysisBundle(makeTestClip(folder, 'short', 0.5, false), made)
  expect(silent.keyframes).toHaveLength(2)
  expect(silent.audio).toBeUndefined()
  for (const path of [join(folder, 'missing.mp4'), '//server/share/clip.mp4', '../clip.mp4']) {
    const none: string[] = []
    expect(await extractVideoMultimodalAnalysisBundle({ path }, none)).toEqual({
      keyframes: [],
      durationSec: 12,
    })
    expect(await createAssetThumbnailBase64({ path, kind: 'video' }, none)).toBeUndefined()
    expect(none).toEqual([])
  }
  expect(made.every((path) => existsSync(path) || path.endsWith('.wav'))).toBe(true)
})

test('frames are spread over a clip', () => {
  expect(keyframeTimes(12)).toEqual([1.5, 4.5, 7.5, 10.5])
  expect(keyframeTimes(1)).toEqual([0.25, 0.75])
  expect(keyframeTimes(35)).toHaveLength(7)
  const long = keyframeTimes(600)
  expect([long.length, long[0], long[7]]).toEqual([8, 11.25, 168.75])
  expect([65.4, 59.5, 3725, -3, 0].map(formatMmSs)).toEqual(['01:05', '01:00', '62:05', '00:00', '00:00'])
})
