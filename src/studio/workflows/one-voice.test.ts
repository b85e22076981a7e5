import { beforeEach, expect, test, vi } from 'vitest'
import { FakeBridge } from '../../../test/page/fake-bridge.ts'
import { runsWork, useLumetraStore } from '../store/index.ts'
import { testJob, testScene } from '../store/test-studio.ts'
import { voiceOneScene } from './one-voice.ts'

const heard: string[] = []
class FakeAudio extends EventTarget {
  src = ''
  play = async () => void heard.push(decodeURIComponent(this.src).match(/(\w+)\.wav/)?.[1] ?? '')
  pause() {}
}

const opened = useLumetraStore.getState()
const studio = useLumetraStore.getState
const bridge = new FakeBridge()
vi.stubGlobal(
  'window',
  Object.assign(new EventTarget(), { lumetraApi: bridge.api, location: { origin: '' } }),
)
vi.stubGlobal('Audio', FakeAudio)

beforeEach(() => {
  heard.length = 0
  const scenes = [testScene('a', ' Một. ', { userTrimmed: true }), testScene('b', 'Hai.', { index: 1 })]
  useLumetraStore.setState({ ...opened, scenes, isDemoProject: false, isPlaying: true })
})
const answer = (sceneId: string) => ({ ok: true, sceneId, wavPath: `/${sceneId}.wav`, durationSec: 6.48 })
const running = () => ['a', 'b'].filter((id) => runsWork(studio(), 'voice', id))

test('two lines are voiced at a time; each has its mark, its sound and its message', async () => {
  const next = bridge.hold('synthesizeSceneTts')
  const voicings = [voiceOneScene('a', 'script'), voiceOneScene('b', 'script')]
  const [first, second] = [await next(), await next()]
  void voiceOneScene('b', 'timeline')
  expect(running()).toEqual(['a', 'b'])
  expect(first.args[0]).toMatchObject({ sceneId: 'a', text: 'Một.' })
  second.answer(answer('b'))
  await voicings[1]
  expect(running()).toEqual(['a'])
  expect(studio().statusToast).toEqual({ kind: 'success', message: 'Đã tạo lại giọng Câu #2 (6.5s).' })
  first.answer({ ...answer('a'), durationSec: 0 })
  await voicings[0]
  expect(studio()).toMatchObject({
    scenes: [
      { audioWavPath: '/a.wav', measuredAudioSec: 4, userTrimmed: false },
      { audioWavPath: '/b.wav', measuredAudioSec: 6.48 },
    ],
    runningWork: [],
    isPlaying: false,
  })
  expect(heard).toEqual(['b', 'a'])
  expect(bridge.argumentsOf('synthesizeSceneTts')).toHaveLength(2)
})

test.each<[string, () => void]>([
  ['edited', () => studio().updateScene('a', { ttsSpokenText: 'Một, sửa lại.' })],
  ['deleted', () => studio().removeScene('a')],
  ['meant for another voice', () => studio().setVoiceSpeed(1.2)],
])('the voice of a line that is %s meanwhile is dropped', async (_name, change) => {
  const next = bridge.hold('synthesizeSceneTts')
  const voicing = voiceOneScene('a', 'timeline')
  const request = await next()
  change()
  const { scenes, statusToast } = studio()
  request.answer(answer('a'))
  await voicing
  expect(studio()).toMatchObject({ scenes, statusToast, runningWork: [] })
  expect(heard).toEqual([])
})

test('the voice of a line whose project was left waits there unheard', async () => {
  const next = bridge.hold('synthesizeSceneTts')
  studio().enqueueJob(testJob('khác', { inputSourceMode: 'article' }))
  const voicing = voiceOneScene('a', 'script')
  const request = await next()
  studio().selectQueueJobForEditing('khác')
  const { scenes, statusToast } = studio()
  request.answer(answer('a'))
  await voicing
  expect(studio()).toMatchObject({ scenes, statusToast, runningWork: [] })
  expect(heard).toEqual([])
  const left = studio().queue.find(({ id }) => id !== 'khác')
  expect(left?.snapshot?.scenes[0]).toMatchObject({ audioWavPath: '/a.wav', measuredAudioSec: 6.48 })
})

test.each([
  ['script', 'Không thể tạo lại Giọng CPU cho câu này.', 'Lỗi tạo lại giọng: đứt'],
  ['timeline', 'Giọng CPU không tạo được giọng cho cảnh này.', 'Lỗi tạo Giọng CPU: đứt'],
] as const)('in the %s a failure is named and leaves the line alone', async (place, silent, broken) => {
  const { scenes } = studio()
  bridge.answer('synthesizeSceneTts', () => ({ ok: false, sceneId: 'a' }))
  await voiceOneScene('a', place)
  expect(studio().statusToast).toEqual({ kind: 'error', message: silent })
  bridge.answer('synthesizeSceneTts', () => {
    throw new Error('đứt')
  })
  await voiceOneScene('a', place)
  expect(studio()).toMatchObject({ scenes, statusToast: { kind: 'error', message: broken }, runningWork: [] })
})
