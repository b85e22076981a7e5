import { expect, it } from 'vitest'
import type { Scene } from '../../../shared/index.ts'
import {
  findMusicPath,
  findNarrationPath,
  isMusicSilenced,
  resolveClipGain,
  resolveLoopSeek,
  resolveNarrationSeek,
} from './scene-sound.ts'

const scene = (fields: Partial<Scene>) =>
  ({ isSoundbite: false, ttsSpokenText: '', mediaPath: '/clip.MP4', ...fields }) as Scene

it.each([
  [{ bgVideoVolumePercent: 50 }, 0.225],
  [{ bgVideoVolumePercent: 200 }, 0.45],
  [{}, 0],
  [{ isSoundbite: true }, 1],
])('a clip of %j is heard at %d', (fields, gain) => {
  expect(resolveClipGain(scene(fields))).toBeCloseTo(gain, 6)
})

it('leaves a clip that speaks for itself alone, but only among videos', () => {
  const soundbite = scene({ isSoundbite: true, audioWavPath: '/voice.wav' })
  expect([findNarrationPath(soundbite, 'video'), findNarrationPath(soundbite, 'article')]).toEqual([
    '',
    '/voice.wav',
  ])
  expect([isMusicSilenced(soundbite, 'video'), isMusicSilenced(soundbite, 'article')]).toEqual([true, false])
})

it.each([
  [{ bgVideoVolumePercent: 50 }, true],
  [{ bgVideoVolumePercent: 49 }, false],
  [{ bgVideoVolumePercent: 90, ttsSpokenText: 'Lời' }, false],
  [{ bgVideoVolumePercent: 90, audioWavPath: '/voice.wav' }, false],
  [{ bgVideoVolumePercent: 90, mediaPath: '/photo.jpg' }, false],
])('music under %j is silent: %s', (fields, isSilent) => {
  expect(isMusicSilenced(scene(fields), 'video')).toBe(isSilent)
})

it.each([
  ['none', '/own.mp3', ''],
  ['custom', '/own.mp3', '/own.mp3'],
  ['beat', '', '/beat.mp3'],
  ['gone', '', ''],
])('music "%s" with the own file "%s" is "%s"', (bgmId, customBgmPath, path) => {
  expect(findMusicPath({ bgmId, customBgmPath }, [{ id: 'beat', filePath: '/beat.mp3' }])).toBe(path)
})

it('finds its place in files that are shorter than their scene', () => {
  expect(resolveNarrationSeek(5, 3)).toBeCloseTo(2.92)
  expect(resolveNarrationSeek(5, Number.NaN)).toBe(5)
  expect(resolveLoopSeek(25, 9.9)).toBeCloseTo(5.2)
  expect(resolveLoopSeek(25, Number.POSITIVE_INFINITY)).toBe(25)
})
