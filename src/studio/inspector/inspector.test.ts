import { expect, test, vi } from 'vitest'
import { FakeBridge } from '../../../test/page/fake-bridge.ts'
import {
  BUILT_IN_TEMPLATES,
  type MediaAsset,
  splitAddressFromTopic,
  type TargetDurationPreset,
} from '../../shared/index.ts'
import { useLumetraStore } from '../store/index.ts'
import { handleGenerateScriptAndVoice } from './script/build-script.ts'
import { effectiveTargetSec, readUnusualLength } from './script/target-length.ts'
import { TEMPLATE_VISUAL_META } from './templates/template-visual-meta.ts'

test.each([
  ['Tin nóng https://a.vn/x hôm nay', 'https://a.vn/x', 'Tin nóng hôm nay'],
  ['Tin nóng (https://a.vn/x), hôm nay', 'https://a.vn/x', 'Tin nóng hôm nay'],
  ['Xem HTTPS://a.vn/x?b=1&c=(2)! Rồi viết.', 'HTTPS://a.vn/x?b=1&c=(2)', 'Xem Rồi viết.'],
  ['https://a.vn/1… và https://a.vn/2', 'https://a.vn/1', 'và https://a.vn/2'],
  ['Theo "http://a.vn/x" [https://b.vn]', 'http://a.vn/x', 'Theo " " [https://b.vn]'],
])('an address leaves its text clean: %s', (topic, address, rest) => {
  expect(splitAddressFromTopic(topic)).toEqual({ address, topic: rest })
})

test.each<[TargetDurationPreset, number, number[], number]>([
  ['short', 100, [], 30],
  ['custom', 100, [], 100],
  ['full_video', 100, [], 45],
  ['full_video', 100, [4, 3.9], 45],
  ['full_video', 100, [0.5, 10.4], 15],
  ['full_video', 100, [150, 50], 180],
])(
  'the shown length of "%s" with %i s and clips of %j s',
  (targetDurationPreset, customDurationSec, clips, shown) => {
    const assets = clips.map((duration) => ({ kind: 'video', duration }) as MediaAsset)
    expect(effectiveTargetSec({ targetDurationPreset, customDurationSec, assets })).toBe(shown)
  },
)

test('a length that is no number still means something', () => {
  expect(['', ' ', '0', 'abc'].map(readUnusualLength)).toEqual([15, 15, 15, 45])
})

test('every template is offered in words of its own', () => {
  expect(Object.keys(TEMPLATE_VISUAL_META).sort()).toEqual(BUILT_IN_TEMPLATES.map(({ id }) => id).sort())
})

test('an address typed into the topic becomes the source; the script is written, voiced and opened', async () => {
  const bridge = new FakeBridge()
  const dispatchEvent = vi.fn()
  vi.stubGlobal('window', { lumetraApi: bridge.api, dispatchEvent })
  const { scenes } = useLumetraStore.getState()
  useLumetraStore.setState({ topicPrompt: 'Tin nóng https://a.vn/x hôm nay' })
  bridge.answer('harvestSourceFromUrl', ({ url }) => ({
    ok: true,
    sourceUrl: url,
    sourceKind: 'article',
    title: '',
    siteName: '',
    publishedDateText: '',
    cleanBodyText: 'Bài.',
    assets: [],
  }))
  bridge.answer('generateDirectorScript', () => ({
    ok: true,
    usedModel: 'gemini',
    projectTitle: '',
    suggestedSourceLabel: '',
    suggestedDateBadge: '',
    scenes: scenes.slice(0, 1),
  }))
  bridge.answer('synthesizeScenesBatchTts', (request) => ({
    ok: true,
    results: request.scenes.map(({ id }) => ({ ok: true, sceneId: id, wavPath: '/a.wav' })),
    updatedScenes: request.scenes.map((scene) => ({ ...scene, audioWavPath: '/a.wav' })),
  }))
  await handleGenerateScriptAndVoice()
  expect(useLumetraStore.getState()).toMatchObject({
    sourceUrl: 'https://a.vn/x',
    topicPrompt: 'Tin nóng hôm nay',
    scenes: [{ audioWavPath: '/a.wav' }],
  })
  const [event] = dispatchEvent.mock.calls[0]!
  expect([event.type, event.detail]).toEqual(['lumetra:open-left-tab', 'script'])
})
