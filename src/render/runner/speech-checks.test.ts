import { expect, test } from 'vitest'
import { getDefaultEdgeVoiceForLanguage, type Scene, type TtsSceneResult } from '../../shared/index.ts'
import {
  assertTtsScenesSynthesized,
  resolveConsistentTtsConfig,
  type TtsConfigInput,
} from './speech-checks.ts'

const english = getDefaultEdgeVoiceForLanguage('en-US')
const vietnamese = getDefaultEdgeVoiceForLanguage('vi-VN')

test.each<[Partial<TtsConfigInput>, string, string]>([
  [{ targetLanguage: 'en-US', voiceId: 'Ngoc', hasOnlineVoices: false }, 'vieneu', 'Ngoc'],
  [{ targetLanguage: 'en-US', ttsEngine: 'vieneu', voiceId: vietnamese }, 'edge', english],
  [{ targetLanguage: 'en-US', ttsEngine: 'omnivoice', voiceId: 'my-clone' }, 'omnivoice', 'my-clone'],
  [{ voiceId: vietnamese }, 'edge', vietnamese],
  [{ voiceId: 'Ngoc' }, 'vieneu', 'Ngoc'],
  [{ ttsEngine: 'vieneu', voiceId: vietnamese }, 'vieneu', 'template'],
  [{ ttsEngine: 'edge', voiceId: english }, 'edge', vietnamese],
  [{ ttsEngine: 'edge', voiceId: ' ' }, 'edge', vietnamese],
  [{ targetLanguage: 'not a language' }, 'vieneu', 'template'],
])('%j speaks with %s and the voice %s', (input, ttsEngine, voiceId) => {
  const choice = resolveConsistentTtsConfig({
    defaultTemplateVoiceId: 'template',
    hasOnlineVoices: true,
    ...input,
  })
  expect(choice).toMatchObject({ ttsEngine, voiceId })
})

const scene = (id: string, more: Partial<Scene> = {}) =>
  ({ id, ttsSpokenText: 'Chào', audioWavPath: import.meta.filename, ...more }) as Scene
const failed = (sceneId: string, errorMessage?: string): TtsSceneResult => ({
  ok: false,
  sceneId,
  errorMessage,
})

test.each<[string, Scene[], TtsSceneResult[], string | undefined]>([
  ['all went well', [scene('a', { audioWavPath: undefined })], [{ ok: true, sceneId: 'a' }], undefined],
  ['one failed', [scene('a'), scene('b')], [failed('b', 'Mất mạng.')], 'Lồng tiếng (1 lỗi): Mất mạng.'],
  [
    'nobody knows which failed',
    [scene('a'), scene('b'), scene('c', { isSoundbite: true }), scene('d', { ttsSpokenText: ' ' })],
    [failed('')],
    'Lồng tiếng (2 lỗi): Không tạo được giọng đọc.',
  ],
  [
    'another has lost its file',
    [scene('a', { audioWavPath: '/gone.wav' }), scene('b')],
    [failed('b', 'Lỗi.')],
    'Lồng tiếng (2 lỗi): Lỗi.',
  ],
  ['a silent scene failed', [scene('a', { isSoundbite: true }), scene('b')], [failed('a')], undefined],
])('when %s', (_name, scenes, results, message) => {
  const check = () => assertTtsScenesSynthesized(scenes, results)
  if (message) expect(check).toThrow(message)
  else expect(check).not.toThrow()
})
