import { expect, it } from 'vitest'
import type { MediaAsset, Scene } from '../../../shared/index.ts'
import {
  findMusicTurn,
  findNarrationPath,
  isMusicAlone,
  resolveLoopSeek,
  resolveNarrationSeek,
} from './scene-sound.ts'

const scene = (fields: Partial<Scene>) =>
  ({ isSoundbite: false, ttsSpokenText: '', mediaPath: '/clip.MP4', ...fields }) as Scene

it('leaves a clip that speaks for itself alone', () => {
  const soundbite = scene({ isSoundbite: true, audioWavPath: '/voice.wav' })
  expect([soundbite, { ...soundbite, mediaPath: '/photo.jpg' }].map(findNarrationPath)).toEqual([
    '',
    '/voice.wav',
  ])
})

it('brings the music forward where nothing else is heard', () => {
  const [photo, clip] = [scene({ mediaPath: '/photo.jpg' }), scene({ bgVideoVolumePercent: 20 })]
  const films = [[photo], [photo, clip], [scene({ audioWavPath: '/voice.wav' })]]
  expect(films.map((scenes) => isMusicAlone(scenes, []))).toEqual([true, false, false])
  const mute = { id: 'clip', path: '/clip.mp4', hasAudio: false } as MediaAsset
  expect(isMusicAlone([clip], [mute])).toBe(true)
})

it('plays the tracks in turn', () => {
  const music = [10, undefined, 20].map((durationSec) => ({ path: `${durationSec}`, durationSec }))
  expect([0, 10, 69.9, 200].map((sec) => findMusicTurn(music, sec))).toEqual([
    { turn: 0, startSec: 0 },
    { turn: 1, startSec: 10 },
    { turn: 1, startSec: 10 },
    { turn: 2, startSec: 70 },
  ])
})

it('finds its place in files that are shorter than their scene', () => {
  expect(resolveNarrationSeek(5, 3)).toBeCloseTo(2.92)
  expect(resolveNarrationSeek(5, Number.NaN)).toBe(5)
  expect(resolveLoopSeek(25, 9.9)).toBeCloseTo(5.2)
  expect(resolveLoopSeek(25, Number.POSITIVE_INFINITY)).toBe(25)
})
