import { expect, it } from 'vitest'
import type { MediaAsset, Scene } from '../../../shared/index.ts'
import {
  findMusic,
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

const CHOICE: Parameters<typeof findMusic>[0] = {
  bgmId: '',
  bgmIds: [],
  bgmPlayMode: 'sequential',
  customBgmPath: '',
  scenes: [],
}

it.each([
  ['none', '/own.mp3', []],
  ['custom', '/own.mp3', ['/own.mp3']],
  ['beat', '', ['/beat.mp3']],
  ['gone', '', []],
])('music "%s" with the own file "%s" is %j', (bgmId, customBgmPath, paths) => {
  const tracks = [{ id: 'beat', filePath: '/beat.mp3' }]
  const choice = { ...CHOICE, bgmId, customBgmPath }
  expect(findMusic(choice, tracks, 60).map(({ path }) => path)).toEqual(paths)
})

it('plays the tracks in turn, the first one again behind the last', () => {
  const tracks = [10, 20].map((durationSec) => ({
    id: `${durationSec}`,
    filePath: `/${durationSec}.mp3`,
    durationSec,
  }))
  const choice = { ...CHOICE, bgmIds: ['10', '20'] }
  const music = findMusic(choice, tracks, 35)
  expect(music.map(({ path }) => path)).toEqual(['/10.mp3', '/20.mp3', '/10.mp3'])
  expect([0, 10, 29.9, 100].map((sec) => findMusicTurn(music, sec))).toEqual([
    { turn: 0, startSec: 0 },
    { turn: 1, startSec: 10 },
    { turn: 1, startSec: 10 },
    { turn: 2, startSec: 30 },
  ])
})

it('finds its place in files that are shorter than their scene', () => {
  expect(resolveNarrationSeek(5, 3)).toBeCloseTo(2.92)
  expect(resolveNarrationSeek(5, Number.NaN)).toBe(5)
  expect(resolveLoopSeek(25, 9.9)).toBeCloseTo(5.2)
  expect(resolveLoopSeek(25, Number.POSITIVE_INFINITY)).toBe(25)
})
