/*
 * Tests the voice player, its cache and its turns against a fake bridge and a fake audio element.
 * Before each test `load` builds a new set of modules, and the tests then drive the exported
 * functions as clicks would. What was started is read from `heard`, what was requested from the
 * bridge. Tests about late answers hold a request back and answer it by hand, so the order of
 * events is fixed and doesn't hang on timing.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { FakeBridge } from '../../../../test/page/fake-bridge.ts'
import { announceSound } from './sound-turns.ts'

/** Every sound that was started, with its speed. */
let heard: { src: string; rate: number }[]
/**
 * The element made last. The player makes one at its first play and reuses it, so this is unset
 * until something has been played.
 */
let element: FakeAudio

/**
 * An event target, because the player listens for 'ended' and 'error'. Neither is ever fired here,
 * so a started clip stays the active one until it is stopped or replaced.
 */
class FakeAudio extends EventTarget {
  src = ''
  currentTime = 0
  playbackRate = 1
  paused = true
  constructor() {
    super()
    element = this
  }
  async play() {
    if (this.src.includes('broken')) throw new Error('hỏng')
    this.paused = false
    heard.push({ src: this.src, rate: this.playbackRate })
  }
  pause() {
    this.paused = true
  }
}

const voice = (voiceId: string) => ({ voiceId, ttsEngine: 'vieneu', targetLanguage: 'vi-VN' })
const sample = (name: string) => ({ ok: true, audioPath: `/voices/${name}.wav` })

async function load() {
  // Player, kept clips and the batch token live at module level. Without this reset a sample kept
  // by one test would spare the next one its request.
  vi.resetModules()
  heard = []
  const bridge = new FakeBridge({ auditionVoice: ({ voiceId }) => sample(voiceId) })
  const page = Object.assign(new EventTarget(), { lumetraApi: bridge.api, location: { origin: '' } })
  vi.stubGlobal('window', page)
  vi.stubGlobal('Audio', FakeAudio)
  return { bridge, ...(await import('./voice-audition.ts')) }
}
let studio: Awaited<ReturnType<typeof load>>
beforeEach(async () => {
  studio = await load()
})
const names = () => heard.map(({ src }) => decodeURIComponent(src).match(/(\w+)\.wav/)?.[1])

test('of two voices clicked faster than they answer only the last is heard', async () => {
  const next = studio.bridge.hold('auditionVoice')
  const first = studio.toggleAuditionVoice(voice('An'))
  const request = await next()
  const second = studio.toggleAuditionVoice(voice('Binh'))
  ;(await next()).answer(sample('Binh'))
  await second
  // An's answer comes after Binh took the next turn. The turn check stands before the caching, so
  // the late sample is neither played nor kept.
  request.answer(sample('An'))
  await first
  expect(names()).toEqual(['Binh'])
  expect(studio.isVoiceAuditionReady(studio.buildVoiceAuditionKey(voice('An')))).toBe(false)
})

test('a sample that was heard starts again without a request, and a second click stops it', async () => {
  await studio.toggleAuditionVoice({ ...voice('An'), speed: 2 })
  await studio.toggleAuditionVoice(voice('An'))
  expect(element.paused).toBe(true)
  await studio.toggleAuditionVoice({ ...voice('An'), speed: 0.5 })
  // The player clamps to 0.65–1.6, so 2 becomes 1.6 and 0.5 becomes 0.65. The stopping click adds
  // no entry.
  expect(heard.map(({ rate }) => rate)).toEqual([1.6, 0.65])
  expect(studio.bridge.argumentsOf('auditionVoice')).toHaveLength(1)
  expect(studio.bridge.argumentsOf('auditionVoice')[0]![0]).toMatchObject({ speed: 1 })
})

test('her own recording is read anew each time: it may have been replaced', async () => {
  const recorded = { ...voice('An'), customRefWavPath: '/toi.wav' }
  for (const name of ['former', 'latest']) {
    studio.bridge.answer('auditionVoice', () => sample(name))
    // Without `forcePlay` the second round would find the same key active and stop it instead of
    // asking again.
    await studio.toggleAuditionVoice({ ...recorded, forcePlay: true })
  }
  expect(names()).toEqual(['former', 'latest'])
})

test('any other player ends it; the speed slider leaves a narration alone', async () => {
  await studio.togglePlaySceneAudio('s1', '/voices/canh.wav')
  studio.setAuditionPlaybackRate(1.5)
  expect(element.playbackRate).toBe(1)
  // This import comes from before the module reset, yet it reaches the player, since both share
  // only the event name and `window`.
  announceSound('stage')
  expect(element.paused).toBe(true)
  await studio.toggleAuditionVoice(voice('An'))
  studio.setAuditionPlaybackRate(1.5)
  expect(element.playbackRate).toBe(1.5)
})

test('a sample that another voice had to read is named and not kept', async () => {
  const [asked, other] = ['vi-VN-HoaiMyNeural', 'en-US-EmmaMultilingualNeural']
  studio.bridge.answer('auditionVoice', () => ({ ...sample('x'), usedVoice: other }))
  const edge = { voiceId: asked, ttsEngine: 'edge', targetLanguage: 'vi-VN' }
  await studio.toggleAuditionVoice(edge)
  // Imported after the reset, to get the same store that the player writes to; an import at the
  // top would give another one.
  const { useLumetraStore: store } = await import('../../store/index.ts')
  expect(store.getState().statusToast?.message).toContain('bạn đang nghe Emma')
  expect(studio.isVoiceAuditionReady(studio.buildVoiceAuditionKey(edge))).toBe(false)
})

test('a list is fetched ahead one by one, each voice once, until the next list begins', async () => {
  const next = studio.bridge.hold('prefetchVoiceAudition')
  const shared = { ttsEngine: 'vieneu', targetLanguage: 'vi-VN' }
  studio.prefetchLanguageVoiceBatch({ ...shared, voiceIds: ['A', 'A', '', 'B', 'C'] })
  const first = await next()
  expect(studio.bridge.argumentsOf('prefetchVoiceAudition')).toHaveLength(1)
  first.answer(sample('A'))
  const second = await next()
  // B is still under way here. Its answer is kept all the same, but the first list then sees a
  // newer token and never asks for C.
  studio.prefetchLanguageVoiceBatch({ ...shared, voiceIds: ['D'] })
  second.answer(sample('B'))
  await next()
  await vi.waitFor(() => expect(studio.isVoiceAuditionReady('voice:vieneu:vi-VN:B:')).toBe(true))
  const asked = studio.bridge.argumentsOf('prefetchVoiceAudition').map(([request]) => request.voiceId)
  expect(asked).toEqual(['A', 'B', 'D'])
})

test('samples of any number and size hold at most 240 places and 64 MB', async () => {
  const released = vi.spyOn(URL, 'revokeObjectURL')
  const { ClipCache } = await import('./clip-cache.ts')
  const cache = new ClipCache()
  const keep = (index: number, megabytes: number) =>
    cache.keep(`voice:${index}`, { address: `blob:${index}`, bytes: megabytes * 1024 * 1024 }, 240)
  // 241 clips of no size: the last one pushes out number 0 by count alone.
  for (let index = 0; index <= 240; index += 1) keep(index, 0)
  expect([cache.get('voice:0'), cache.get('voice:1')]).toEqual([undefined, 'blob:1'])
  // 21 clips of 3 MB make 63 MB and fit; 22 make 66. The older empty clips go first, then 300 to
  // 303, which leaves 304 to 324.
  for (let index = 300; index < 325; index += 1) keep(index, 3)
  expect(cache.get('voice:303')).toBeUndefined()
  expect(cache.get('voice:304')).toBe('blob:304')
  expect(released).toHaveBeenCalledWith('blob:303')
})
