import { beforeEach, expect, test, vi } from 'vitest'
import { FakeBridge } from '../../../test/page/fake-bridge.ts'
import type { BatchJobUpdate, BatchTtsRequest, Scene, TtsBatchResult } from '../../shared/index.ts'
import { useLumetraStore, workKey } from '../store/index.ts'
import { installOnlineVoices, testJob } from '../store/test-studio.ts'
import { markStaleNarrations } from './stale-narrations.ts'
import { synthesizeAllStudioVoices } from './voicing.ts'

const opened = useLumetraStore.getState()
const studio = useLumetraStore.getState
const bridge = new FakeBridge()
vi.stubGlobal('window', { lumetraApi: bridge.api })

const line = (id: string, text: string, more: Partial<Scene> = {}): Scene => ({
  ...opened.scenes[0]!,
  id,
  ttsSpokenText: text,
  audioWavPath: undefined,
  measuredAudioSec: undefined,
  ...more,
})
beforeEach(() => {
  const scenes = [line('a', 'Một.'), line('b', 'Hai.'), line('c', 'Ba.')]
  useLumetraStore.setState({ ...opened, scenes })
})

/** Speech for every scene but those that fail. */
function speak({ scenes }: BatchTtsRequest, failing: Record<string, string> = {}): TtsBatchResult {
  const results = scenes.map(({ id }) =>
    id in failing
      ? { ok: false, sceneId: id, errorMessage: failing[id] }
      : { ok: true, sceneId: id, wavPath: `/${id}.wav`, durationSec: 2.5 },
  )
  const updatedScenes = scenes.map((scene) =>
    scene.id in failing
      ? scene
      : { ...scene, audioWavPath: `/${scene.id}.wav`, measuredAudioSec: 2.5, estimatedDurationSec: 2.5 },
  )
  return { ok: results.every((result) => result.ok), results, updatedScenes }
}
const sounds = () => studio().scenes.map((scene) => scene.audioWavPath ?? null)

test('a line that is edited meanwhile keeps its text and gets no sound; one that fails says why', async () => {
  const next = bridge.hold('synthesizeScenesBatchTts')
  const voicing = synthesizeAllStudioVoices()
  const request = await next()
  expect(studio()).toMatchObject({
    isSynthesizing: true,
    ttsProgress: { completed: 0, total: 3, message: 'Đang tạo Giọng CPU (0/3)...' },
  })
  studio().updateScene('a', { ttsSpokenText: 'Một, sửa lại.' })
  request.answer(speak(request.args[0], { b: 'Lỗi thử' }))
  const counts = { ok: false, totalCount: 3, succeededCount: 2, failedCount: 1, firstError: 'Lỗi thử' }
  expect(await voicing).toEqual(counts)
  expect(sounds()).toEqual([null, null, '/c.wav'])
  expect(studio()).toMatchObject({
    scenes: [{ ttsSpokenText: 'Một, sửa lại.' }, {}, { measuredAudioSec: 2.5 }],
    statusToast: { kind: 'info', message: 'Lỗi thử' },
    isSynthesizing: false,
    ttsProgress: null,
  })
})

test.each([
  ['the speed', () => studio().setVoiceSpeed(1.2)],
  ['the voice', () => studio().setVoiceId('Ngân Hà')],
])('nothing is attached when %s changed meanwhile', async (_name, change) => {
  const next = bridge.hold('synthesizeScenesBatchTts')
  const voicing = synthesizeAllStudioVoices()
  const request = await next()
  change()
  request.answer(speak(request.args[0]))
  expect(await voicing).toMatchObject({ ok: false, succeededCount: 0, failedCount: 3 })
  expect(sounds()).toEqual([null, null, null])
  expect(studio().statusToast?.message).toBe(
    'Giọng đã đổi trong lúc tạo. Bấm “Lồng Tiếng Tất Cả” để đọc lại bằng giọng mới.',
  )
})

test('narrations that were under way when the pronunciation changed are judged when they arrive', async () => {
  const next = bridge.hold('synthesizeScenesBatchTts')
  const voicing = synthesizeAllStudioVoices()
  const request = await next()
  expect(markStaleNarrations((text) => text === 'Hai.')).toBe(0)
  request.answer(speak(request.args[0]))
  await voicing
  expect(sounds()).toEqual(['/a.wav', null, '/c.wav'])

  const line = workKey('voice', studio().holdProject(), 'b')
  studio().markWork(line, true)
  markStaleNarrations((text) => text === 'Hai.')
  studio().updateScene('b', { audioWavPath: '/b.wav' })
  studio().markWork(line, false)
  expect(sounds()).toEqual(['/a.wav', null, '/c.wav'])
  studio().updateScene('b', { audioWavPath: '/new.wav' })
  expect(sounds()).toEqual(['/a.wav', '/new.wav', '/c.wav'])
})

test('a run is judged by the narrations that it has begun, not by those for which it has to wait', () => {
  const snapshot = { scenes: [line('a', 'Hai.')] }
  const report = (jobId: string, more: Partial<BatchJobUpdate>) =>
    studio().updateQueueJobProgress({ jobId, status: 'synthesizing', progress: 40, ...more })
  for (const id of ['begun', 'waiting']) studio().enqueueJob(testJob(id, { snapshot }))
  report('begun', {})
  report('waiting', { isAwaitingVoice: true })
  markStaleNarrations((text) => text === 'Hai.')
  const generatedScenes = [line('a', 'Hai.', { audioWavPath: '/a.wav' })]
  for (const id of ['begun', 'waiting']) {
    report(id, {})
    report(id, { status: 'rendering', generatedScenes })
  }
  const voiced = studio().queue.map((job) => job.snapshot?.scenes[0]?.audioWavPath)
  expect(voiced).toEqual([undefined, '/a.wav'])
})

test('who changes the tab meanwhile finds the voices in the project for which she asked', async () => {
  const next = bridge.hold('synthesizeScenesBatchTts')
  const voicing = synthesizeAllStudioVoices()
  const request = await next()
  studio().setInputSourceMode('video')
  const { scenes } = studio()
  request.answer(speak(request.args[0]))
  expect((await voicing).succeededCount).toBe(3)
  expect(studio()).toMatchObject({ scenes, isSynthesizing: false })
  expect(studio().statusToast?.message).toMatch(/^Kịch bản của “.+” đã xong\.$/)
  studio().setInputSourceMode('article')
  expect(sounds()).toEqual(['/a.wav', '/b.wav', '/c.wav'])
})

test('who opens another item meanwhile loses no voices, also where another one speaks in place of its own', async () => {
  installOnlineVoices(studio())
  const snapshot = { scenes: [line('a', 'One.')], targetLanguage: 'en-US' }
  for (const job of [testJob('foreign', { snapshot }), testJob('next')]) studio().enqueueJob(job)
  studio().selectQueueJobForEditing('foreign')
  const next = bridge.hold('synthesizeScenesBatchTts')
  const voicing = synthesizeAllStudioVoices()
  const request = await next()
  expect(request.args[0].ttsEngine).toBe('edge')
  studio().selectQueueJobForEditing('next')
  request.answer(speak(request.args[0]))
  expect((await voicing).succeededCount).toBe(1)
  studio().selectQueueJobForEditing('foreign')
  expect(sounds()).toEqual(['/a.wav'])
})

test('only what is to be read and lacks its sound is sent, and one undo takes all sounds back', async () => {
  const scenes = [
    line('a', 'Một.', { audioWavPath: '/old.wav' }),
    line('b', 'Hai.', { userTrimmed: true, outSec: 9 }),
    line('c', 'Ba.', { isSoundbite: true }),
    line('d', '  '),
    line('e', 'Năm.', { userTrimmed: true, outSec: 1 }),
  ]
  useLumetraStore.setState({ scenes, ttsEngine: 'vieneu', customVoiceWavPath: '/mẫu.wav' })
  bridge.answer('synthesizeScenesBatchTts', (request) => speak(request))
  await synthesizeAllStudioVoices({ onlyMissing: true })
  const [request] = bridge.argumentsOf('synthesizeScenesBatchTts').at(-1)!
  expect(request.scenes.map((scene) => scene.id)).toEqual(['b', 'e'])
  expect(request.customRefWavPath).toBe('/mẫu.wav')
  expect(sounds()).toEqual(['/old.wav', '/b.wav', null, null, '/e.wav'])
  // A cut that is long enough for its new voice stays, a shorter one grows to it.
  expect([studio().scenes[1]?.outSec, studio().scenes[4]?.outSec]).toEqual([9, 2.5])
  expect(studio().statusToast?.message).toBe('Đã tạo xong giọng đọc 2/2 cảnh (Giọng CPU).')
  studio().undo()
  expect(sounds()).toEqual(['/old.wav', null, null, null, null])

  useLumetraStore.setState({ ttsEngine: 'edge' })
  await synthesizeAllStudioVoices()
  expect(bridge.argumentsOf('synthesizeScenesBatchTts').at(-1)![0]).not.toHaveProperty('customRefWavPath')
})

test('she is told which scenes another voice has read, and which lack their end', async () => {
  bridge.answer('synthesizeScenesBatchTts', (request) => {
    const voiced = speak(request)
    const [first, , third] = voiced.results
    for (const result of [first!, third!]) result.usedVoice = 'vi-VN-NamMinhNeural'
    third!.incomplete = true
    return voiced
  })
  const message =
    'Giọng đã chọn không trả lời nên cảnh 1, 3 được đọc bằng giọng khác. Hãy lồng tiếng lại sau. ' +
    'Đường truyền đứt giữa chừng nên lời đọc cảnh 3 bị thiếu đoạn cuối. Hãy lồng tiếng lại.'
  expect(await synthesizeAllStudioVoices()).toMatchObject({ ok: true, flaws: { vi: message } })
  expect(studio().statusToast).toMatchObject({ kind: 'info', message })
})

test('a request that breaks off counts every line as failed', async () => {
  bridge.answer('synthesizeScenesBatchTts', () => {
    throw new Error('Mất kết nối.')
  })
  expect(await synthesizeAllStudioVoices()).toMatchObject({ failedCount: 3, firstError: 'Mất kết nối.' })
  expect(studio()).toMatchObject({
    isSynthesizing: false,
    statusToast: { kind: 'error', message: 'Lỗi tạo giọng đọc: Mất kết nối.' },
  })
})
