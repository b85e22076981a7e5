import { mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { afterAll, beforeAll, expect, test } from 'vitest'
import { setInstallation } from '../src/host/index.ts'
import { startRender } from '../src/render/index.ts'
import type { HardwareInfo, Scene } from '../src/shared/index.ts'
import { ffmpeg, makePhoto, makeScene } from './render/material.ts'
import { brightnessOfFrames, samplesOf, toneLevel } from './render/measure.ts'

/** Clips whose picture or sound ends early, breaks off or stands still for long, and recorded streams. */

let folder: string
const file = (name: string) => join(folder, name)

/** A clip that is white at first and gets darker by 10 with every second. */
async function makeSteps(name: string, pictureSec: number, soundSec: number, filters = ''): Promise<void> {
  const picture = `color=s=320x320:r=30:d=${pictureSec},format=gray,geq=lum='250-10*floor(T)'${filters}`
  await ffmpeg([
    ...['-f', 'lavfi', '-i', picture, '-f', 'lavfi', '-i', `sine=f=900:r=48000:d=${soundSec}`],
    ...[
      '-pix_fmt',
      'yuv420p',
      '-preset',
      'ultrafast',
      '-vsync',
      'vfr',
      '-movflags',
      '+faststart',
      file(name),
    ],
  ])
}

beforeAll(async () => {
  folder = mkdtempSync(join(tmpdir(), 'lumetra-odd-'))
  const appPath = join(import.meta.dirname, '..')
  const places = { appPath, resourcesPath: join(appPath, 'resources'), appDataDir: folder }
  setInstallation({ packaged: false, ...places, userDataDir: folder })
  await Promise.all([
    makePhoto(file('photo.png'), 800, 800, ['0x2563EB', '0xF59E0B']),
    makeSteps('long sound.mp4', 5, 20),
    makeSteps('short sound.mp4', 20, 5),
    makeSteps('recording.mp4', 20, 20, `,select='lt(t,3)+gt(t,15)'`),
  ])
  await ffmpeg(['-i', file('short sound.mp4'), '-c', 'copy', file('stream.ts')])
  const whole = readFileSync(file('short sound.mp4'))
  writeFileSync(file('broken off.mp4'), whole.subarray(0, whole.length * 0.6))
})
afterAll(() => rmSync(folder, { recursive: true }))

const render = startRender({
  synthesizeScenesBatch: async (scenes) => ({ ok: true, results: [], updatedScenes: scenes }),
  detectHardwareEncoders: async () => ({ bestEncoder: 'libx264' }) as HardwareInfo,
})

/** The film of these scenes: for each second, how bright the clip in its middle is, and whether it sounds. */
async function filmOf(jobId: string, scenes: Partial<Scene>[]) {
  const result = await render.exportStudioProject({
    jobId,
    projectTitle: jobId,
    outputDir: folder,
    aspectRatio: '1:1',
    exportQuality: '720p',
    bgmId: 'none',
    scenes: scenes.map((scene) => makeScene({ phase: 'body', motionStyle: 'static_clean', ...scene })),
  })
  expect(result).toMatchObject({ ok: true })
  const [frames, samples] = [
    await brightnessOfFrames(result.outputPath!, '20:20:350:200'),
    await samplesOf(result.outputPath!),
  ]
  const seconds = Array.from({ length: Math.round(frames.length / 30) }, (_, second) => second)
  return {
    ...result,
    seconds: seconds.length,
    clipSecond: seconds.map((second) => Math.round((250 - frames[second * 30 + 15]!) / 10)),
    sounds: seconds.map((second) => toneLevel(samples, 900, second + 0.2, second + 0.8) > -50),
  }
}

const soundbite = (name: string, inSec: number): Partial<Scene> => ({
  mediaPath: file(name),
  isSoundbite: true,
  inSec,
  outSec: inSec + 2,
})

test('a clip is seen and heard where it has picture and sound; its last frame stands where it has none', async () => {
  const photo = { mediaPath: file('photo.png') }
  const film = await filmOf('soundbites', [
    photo,
    soundbite('short sound.mp4', 10),
    photo,
    soundbite('long sound.mp4', 10),
    soundbite('recording.mp4', 8),
    soundbite('stream.ts', 10),
  ])
  expect(film.seconds).toBe(12)
  expect(film.clipSecond.slice(2, 4)).toEqual([10, 11])
  expect(film.clipSecond.slice(6)).toEqual([4, 4, 2, 2, 10, 11])
  expect(film.sounds).toEqual([...Array(6).fill(false), ...Array(4).fill(true), false, false])
})

test('scenes share out only what there is of a clip', async () => {
  const share = (inSec: number): Partial<Scene> => ({
    mediaPath: file('long sound.mp4'),
    estimatedDurationSec: 3,
    inSec,
    outSec: inSec && inSec + 3,
  })
  for (const scenes of [[0, 0, 0].map(share), [0, 7, 14].map(share)]) {
    const film = await filmOf('shares', scenes)
    expect(film.seconds).toBe(9)
    expect(film.warningMessage).toBeUndefined()
    expect(Math.min(...film.clipSecond)).toBeGreaterThanOrEqual(0)
    expect(Math.max(...film.clipSecond)).toBeLessThan(5)
  }
})

test('a clip that breaks off is lost only behind that place', async () => {
  const film = await filmOf(
    'broken',
    [2, 16].map((inSec) => soundbite('broken off.mp4', inSec)),
  )
  expect(film.clipSecond.slice(0, 2)).toEqual([2, 3])
  expect(film.warningMessage).toMatch(/^Cảnh 2 /)
})
