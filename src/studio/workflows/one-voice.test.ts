import { beforeEach, expect, test, vi } from 'vitest'
import { FakeBridge } from '../../../test/page/fake-bridge.ts'
import { useLumetraStore } from '../store/index.ts'
import { testScene } from '../store/test-studio.ts'
import { voiceOneScene } from './one-voice.ts'

const played: string[] = []
vi.stubGlobal(
  'Audio',
  class extends EventTarget {
    src = ''
    pause() {}
    async play() {
      played.push(this.src)
    }
  },
)
vi.stubGlobal('location', new URL('http://127.0.0.1/'))
const bridge = new FakeBridge()
vi.stubGlobal('window', Object.assign(new EventTarget(), { lumetraApi: bridge.api }))

const opened = useLumetraStore.getState()
const studio = useLumetraStore.getState
const scene = (id: string) => studio().scenes.find((one) => one.id === id)
const answerOf = (sceneId: string) => ({ ok: true, sceneId, wavPath: `/${sceneId}.wav`, durationSec: 6.48 })

beforeEach(() => {
  played.length = 0
  useLumetraStore.setState({
    ...opened,
    scenes: [testScene('a', 'Một.', { userTrimmed: true, outSec: 3 }), testScene('b', 'Hai.')],
  })
})

test('a trimmed scene is as long as its new narration, which is heard while the film stops', async () => {
  const next = bridge.hold('synthesizeSceneTts')
  studio().setIsPlaying(true)
  const voicing = voiceOneScene('a')
  ;(await next()).answer(answerOf('a'))
  await voicing
  expect(scene('a')).toMatchObject({ audioWavPath: '/a.wav', measuredAudioSec: 6.48, userTrimmed: false })
  expect(played).toEqual([expect.stringContaining('a.wav')])
  expect(studio().isPlaying).toBe(false)
})

test.each([
  ['the text was edited', () => studio().updateScene('b', { ttsSpokenText: 'Hai, sửa.' })],
  ['the voice was changed', () => studio().setVoiceSpeed(1.2)],
  ['the scene was removed', () => studio().removeScene('b')],
])('an answer that comes after %s changes and plays nothing', async (_what, meanwhile) => {
  const next = bridge.hold('synthesizeSceneTts')
  const voicing = voiceOneScene('b')
  const request = await next()
  meanwhile()
  request.answer(answerOf('b'))
  await voicing
  expect([scene('b')?.audioWavPath, played]).toEqual([undefined, []])
})
